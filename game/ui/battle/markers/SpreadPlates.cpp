/*
 * Rebuilds a Plate for each child marker on every step, so what lasts between steps is the lift
 * and the alpha held by the widgets. StepLate sorts the plates from low to high, raises each above
 * the lower ones in its column, and then compares them with a circle around the player's car.
 * Fading comes last because it goes by the lift just written.
 */
#include "game/ui/battle/markers/SpreadPlates.h"

#include "engine/base/Clock.h"
#include "engine/base/objects/Creatable.h"
#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"
#include "engine/widgets/LayoutRect.h"
#include "engine/widgets/OpacityGroup.h"
#include "game/interfaces/battle/IBattleController.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/vehicles/IMainCamera.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(SpreadPlates)

/// In the units of the canvas, whatever the marker's scale.
struct SpreadPlates::Plate
{
    LayoutRect* lifted;
    float scale;
    float centre;
    float halfWidth;
    float unlifted;   // its lower edge on its car
    float bottom;   // where that edge should be
    float height;

    // The marker needs the children "Lifted" and "Lifted/Plate". The plate's own figures lie
    // inside the marker and are multiplied by its scale: a marker at y 100 with scale 0.5 and a
    // plate at y 40, 60 high, gives a lower edge at 120 and a height of 30.
    explicit Plate(SceneObject& marker) : lifted(LayoutRect::Find(*marker.Find("Lifted"))), scale(marker.LocalScale().x)
    {
        const LayoutRect& plate = *LayoutRect::Find(*marker.Find("Lifted/Plate"));
        const Vec2 point = LayoutRect::Find(marker)->AnchoredPosition();
        // The plate's anchored point is taken as the middle of its lower edge.
        centre = point.x + plate.AnchoredPosition().x * scale;
        halfWidth = plate.Width() / 2 * scale;
        bottom = unlifted = point.y + plate.AnchoredPosition().y * scale;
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
        const float newLift = newBottom - unlifted;
        const float speed = newLift > Lift() ? risingSpeed : sinkingSpeed;
        // In a frame of 0.02 seconds a plate rises by at most 20 units or sinks by at most 4.
        const float lift = StepTowards(Lift(), newLift, speed * Time().FrameTime());
        // Undoes the factor in Lift(), so the marker's scale must not be zero.
        lifted->SetAnchoredPosition({0, lift / scale});
        // Holds the goal, not the height reached so far, so the plates above are stacked on where
        // this one will end up.
        bottom = newBottom;
    }
    bool Touches(const Circle& circle) const
    {
        const float shown = unlifted + Lift();
        // The point of the plate closest to the circle's middle, or the middle itself if it lies
        // on the plate.
        const Vec2 nearest{Limit(circle.middle.x, centre - halfWidth, centre + halfWidth),
            Limit(circle.middle.y, shown, shown + height)};
        return Distance(nearest, circle.middle) < circle.radius;
    }
    void Fade(bool isInFront) const
    {
        constexpr float fadedAlpha = 0.25f, fadingSpeed = 8;   // a second
        OpacityGroup& opacity = *lifted->Here().Get<OpacityGroup>();
        opacity.SetAlpha(StepTowards(opacity.Alpha(), isInFront ? fadedAlpha : 1, fadingSpeed * Time().FrameTime()));
    }
};

void SpreadPlates::StepLate()
{
    constexpr float gap = 14;   // for the point at the lower edge of an enemy's plate
    std::vector<Plate> plates;
    Here().ForEachChild([&](SceneObject& marker) { plates.emplace_back(marker); });
    std::ranges::sort(plates, {}, &Plate::Order);
    for (size_t i = 0; i < plates.size(); ++i)
    {
        float bottom = plates[i].bottom;
        // The plates before i already have their final bottoms. With heights of 30, plates at 100
        // and 110 end at 100 and 144, and a third at 200 stays there because 144 + 30 + 14 is only
        // 188.
        for (const Plate& below : std::span(plates).first(i))
            if (plates[i].SharesColumnWith(below))
                bottom = std::max(bottom, below.bottom + below.height + gap);
        plates[i].RaiseTo(bottom);
    }

    const std::optional<Circle> ownCar = OwnCar();
    // Without an own car every plate returns to full alpha.
    for (const Plate& plate : plates)
        plate.Fade(ownCar && plate.Touches(*ownCar));
}

std::optional<SpreadPlates::Circle> SpreadPlates::OwnCar() const
{
    constexpr float carRadius = 2;   // metres
    const Ref<IUnitBehaviour> own = m_battleController ? m_battleController->CurrentUnit() : nullptr;
    if (!own || own->IsDestroyed())
        return std::nullopt;
    // A step along the camera's right isn't foreshortened, so its length on the canvas serves as
    // the car's radius there and grows as the car comes closer.
    const Vec3 side = m_mainCamera->Camera().Here().Right() * carRadius;
    const Vec2 middle = m_ui->WorldToCanvasPoint(own->Position(), *m_mainCamera);
    return Circle{middle, Distance(middle, m_ui->WorldToCanvasPoint(own->Position() + side, *m_mainCamera))};
}
}
