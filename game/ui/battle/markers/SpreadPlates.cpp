#include "game/ui/battle/markers/SpreadPlates.h"

#include "engine/base/Clock.h"
#include "engine/base/objects/Creatable.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"
#include "engine/widgets/LayoutRect.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(SpreadPlates)

namespace
{
/// In the units of the canvas, whatever the marker's scale.
struct Plate
{
    LayoutRect* lifted;
    float scale;
    float centre;
    float halfWidth;
    float bottom;   // when it isn't lifted
    float height;

    explicit Plate(SceneObject& marker) : lifted(LayoutRect::Find(*marker.Find("Lifted"))), scale(marker.LocalScale().x)
    {
        const LayoutRect& plate = *LayoutRect::Find(*marker.Find("Lifted/Plate"));
        const Vec2 point = LayoutRect::Find(marker)->AnchoredPosition();
        centre = point.x + plate.AnchoredPosition().x * scale;
        halfWidth = plate.Width() / 2 * scale;
        bottom = point.y + plate.AnchoredPosition().y * scale;
        height = plate.Height() * scale;
    }

    float Lift() const { return lifted->AnchoredPosition().y * scale; }
    /// A lifted plate counts as higher, so that two cars side by side don't swap their plates all the time.
    float Order() const { return bottom + Lift() / 2; }
    bool SharesColumnWith(const Plate& other) const
    {
        return std::abs(centre - other.centre) < halfWidth + other.halfWidth;
    }
    /// Plates that sank as fast as they rise would flutter in a close fight.
    void RaiseTo(float newBottom)
    {
        constexpr float risingSpeed = 1000, sinkingSpeed = 200;   // a second
        const float newLift = newBottom - bottom;
        const float speed = newLift > Lift() ? risingSpeed : sinkingSpeed;
        const float lift = StepTowards(Lift(), newLift, speed * Time().FrameTime());
        lifted->SetAnchoredPosition({0, lift / scale});
        bottom = newBottom;
    }
};
}

void SpreadPlates::StepLate()
{
    constexpr float gap = 14;   // for the point at the lower edge of an enemy's plate
    std::vector<Plate> plates;
    Here().ForEachChild([&](SceneObject& marker) { plates.emplace_back(marker); });
    std::ranges::sort(plates, {}, &Plate::Order);
    for (size_t i = 0; i < plates.size(); ++i)
    {
        float bottom = plates[i].bottom;
        for (const Plate& below : std::span(plates).first(i))
            if (plates[i].SharesColumnWith(below))
                bottom = std::max(bottom, below.bottom + below.height + gap);
        plates[i].RaiseTo(bottom);
    }
}
}
