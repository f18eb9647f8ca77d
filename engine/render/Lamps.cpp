/*
 * Picks the lamps that matter to one camera view and tells which of them may light a given box.
 * The constructor filters the live lights and settles their order; Reaching then searches that
 * list without changing it.
 */
#include "engine/render/Lamps.h"

#include "engine/render/CameraView.h"
#include "engine/render/Live.h"
#include "engine/scene/SceneObject.h"

namespace engine
{
namespace
{
constexpr size_t mostLamps = 16;   // as many as the shader has room for
constexpr float lastLight = 5;   // the multiple of its reach at which a lamp's light has faded out
}

Lamps::Lamps(const CameraView& view, LitThings things, bool isEndless) : m_isEndless(isEndless)
{
    // At its reach a lamp keeps 1 / (1 + 1), half of its light; at five times that, 1 / 26 is
    // left.
    const float faintest = isEndless ? 0 : 1 / (1 + lastLight * lastLight);
    for (const Light* light : Live<Light>())
    {
        const Vec3 place = light->Here().Position();
        if (light->Kind == LightKind::Lamp && (light->Lights == LitThings::All || light->Lights == things) &&
            (isEndless || view.Sees(place, light->Reach * lastLight)))
            m_list.push_back(
                {place, light->Reach, Vec3{light->Tint.r, light->Tint.g, light->Tint.b} * light->Power, faintest});
    }
    // Sorting by distance has to come before the cut, so that the farthest lamps are the ones
    // dropped.
    std::ranges::sort(m_list, {}, [&](const Lamp& lamp) { return SqrLength(lamp.Place - view.Eye()); });
    m_list.resize(std::min(m_list.size(), mostLamps));
    std::ranges::sort(m_list, {}, [](const Lamp& lamp) { return lamp.Place.x; });   // neighbours make short ranges
}

Lamps::Range Lamps::Reaching(const Bounds& box) const
{
    Range range;
    for (int i = 0; i < int(m_list.size()); ++i)
    {
        const Lamp& lamp = m_list[size_t(i)];
        // An end of 0 means that none was found yet. Lamps between the first and last hit are
        // included even if they don't reach: hits at 2 and 5 give 2 to 6.
        if (m_isEndless || Distance(box.ClosestPoint(lamp.Place), lamp.Place) < lamp.Reach * lastLight)
            range = {range.End == 0 ? i : range.First, i + 1};
    }
    return range;
}
}
