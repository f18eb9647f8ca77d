#pragma once

#include "engine/base/maths/Math.h"

#include <array>

namespace engine
{
class FieldList;

/// Sun, sky and haze of a scene, from the key "light" of its file. Light is linear; colours of sky and haze are as
/// seen.
struct Surroundings
{
    Vec2 Sun{24, 130};   // pitch and yaw of its rays
    Vec3 SunColour{3.3f, 2.18f, 1.12f};
    Vec3 FromAbove{0.33f, 0.44f, 0.75f};   // ambient light
    Vec3 FromBelow{0.38f, 0.26f, 0.19f};
    float CarLight = 1;   // ambient light on cars, as a share of that on the world
    float CarSun = 1;   // the same for sunlight
    float Exposure = 0.6f;

    Vec3 Haze{32, 0.0075f, 0.95f};   // start distance, density for each metre, maximum
    std::array<Colour, 4> Sky{Colour{0.984f, 0.867f, 0.667f},   // horizon towards the sun, and away from it
        Colour{0.827f, 0.769f, 0.690f}, Colour{0.686f, 0.769f, 0.749f},
        Colour{0.306f, 0.514f, 0.596f}};   // above, zenith
    Colour Sand{0.851f, 0.702f, 0.510f};   // lies on things, thickest at the ground
    float Dust = 1;   // how much of it

    bool IsIndoors = false;   // shadows are drawn at every quality, or the sun would shine through the walls
    float ShadowSize = 88;   // of the square that has shadows, in metres
    float ShadowAhead = 30;   // how far its middle lies before the camera
    Vec3 ShadowPlace;   // its middle, when ShadowAhead is 0

    void Fields(FieldList& fields);
    Vec3 SunDirection() const;   // of the rays
    /// What a colour looks like in this light, by the same curve as in the shaders: for things that don't go through
    /// them. The face turns `upwards` from 0 to 1, and takes a share of the sunlight.
    Colour Shown(Colour colour, float sunlight, float upwards) const;

    bool operator==(const Surroundings&) const = default;

    /// Those of the active scene.
    static Surroundings& Current();
};
}
