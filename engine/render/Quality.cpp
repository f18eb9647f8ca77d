/*
 * Holds the chosen level and the settings that hang on it. A new level overwrites those settings,
 * so single changes to them must come after SetLevel(). Current() uses the level as an index into
 * a constant table.
 */
#include "engine/render/Quality.h"

#include "engine/base/Global.h"

#include <algorithm>

namespace engine::Quality
{
namespace
{
constexpr Grade grades[] = {
    {1, false, 1, 1, 0.5f, 0.6f}, {1, true, 1, 1, 0.75f, 0.8f}, {4, false, 2, 4, 1, 1}, {4, false, 4, 4, 1.5f, 1}};
// The last index of the table. SetLevel() clamps to it, which keeps the unchecked access in
// Current() in range.
constexpr int highest = 3;

struct State
{
    int level = 2;
    std::vector<std::string> names;
    int textureLimit = 0;
    bool hasShadows = true;
    float shadowDistance = 0;
};
Global<State> state;
}

int Level() { return state->level; }

void SetLevel(int level)
{
    level = std::clamp(level, 0, highest);
    // The same level again must not wipe settings that were changed singly.
    if (level == state->level)
        return;
    state->level = level;
    // Levels 0 to 3 give 2, 1, 0 and 0.
    state->textureLimit = std::max(2 - level, 0);
    state->hasShadows = level > 0;
    state->shadowDistance = 0;
}

const std::vector<std::string>& Names() { return state->names; }
void SetNames(std::vector<std::string> names) { state->names = std::move(names); }
int TextureLimit() { return state->textureLimit; }
void SetTextureLimit(int limit) { state->textureLimit = std::max(limit, 0); }
bool HasShadows() { return state->hasShadows; }
void SetShadows(bool on) { state->hasShadows = on; }
float ShadowDistance() { return state->shadowDistance; }
void SetShadowDistance(float metres) { state->shadowDistance = metres; }
const Grade& Current() { return grades[state->level]; }
}
