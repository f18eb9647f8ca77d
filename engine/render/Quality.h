#pragma once

#include <string>
#include <vector>

namespace engine
{
/// The graphics quality. Levels 0 to 3 are low, medium, high and, from code only, ultra.
namespace Quality
{
int Level();
/// A change also resets the settings below to the new level's.
void SetLevel(int level);
const std::vector<std::string>& Names();   // of the levels that a player can choose
void SetNames(std::vector<std::string> names);

int TextureLimit();   // 0 is the full size, each step halves it
void SetTextureLimit(int limit);
bool HasShadows();
void SetShadows(bool on);
float ShadowDistance();   // metres from the camera; 0 for the scene's own
void SetShadowDistance(float metres);

/// The renderer's settings for a level.
struct Grade
{
    int samples;   // multisampling
    bool smoothsEdges;   // cheap post-process anti-aliasing
    int shadowSamples;   // for each pixel, from the shadow map
    int indoorShadowSamples;   // indoors the camera is near, and sees each texel of the map
    float detailReach;   // share of the distance up to which small things are drawn
    float particles;   // share of a steady emission that is kept
};
const Grade& Current();
}
}
