#pragma once

#include "engine/base/maths/Math.h"
#include "engine/render/Light.h"

#include <vector>

namespace engine
{
class CameraView;

/// The nearest lamps that shine into a camera's view, on cars or on the rest of the world. Most things are beyond the
/// reach of most lamps, and the shader skips those.
class Lamps
{
public:
    struct Lamp
    {
        Vec3 Place;
        float Reach;
        Vec3 Colour;
        float Faintest;   // the share of its light at which it ends
    };
    /// Places in the list: from the first to before the end.
    struct Range
    {
        int First = 0, End = 0;
        bool operator==(const Range&) const = default;
    };

    Lamps() = default;
    /// With `isEndless` each lamp lights the whole scene, whether or not the camera sees its place.
    Lamps(const CameraView& view, LitThings things, bool isEndless);

    const std::vector<Lamp>& List() const { return m_list; }
    /// Returns the range that holds all lamps that reach into the box.
    Range Reaching(const Bounds& box) const;

private:
    std::vector<Lamp> m_list;
    bool m_isEndless = false;
};
}
