#pragma once

#include "engine/base/maths/Math.h"
#include "engine/base/objects/Injected.h"
#include "engine/scene/Component.h"

namespace engine
{
class Collider;
class DrawnMesh;
}

namespace KV
{
class EventInfo;
class IBattleController;
enum class EventId : int;

/// A battle map: its centre, its extent, and the grid that shows near its border.
class Map final : public engine::Component
{
public:
    static engine::Ref<Map> Instance();   // none outside a battle
    static engine::Ref<engine::SceneObject> MapCenter();

    engine::Vec3 FindRandomPointOnMap() const;
    void SetActiveOutlineGrid(bool active);
    void OnMainTankAppeared(EventId id, const EventInfo& info);

    void Fields(engine::FieldList& fields) override;
    void StepCreate() override;
    void StepStart() override;
    void StepDestroy() override;

private:
    engine::Routine FadeOutlineGrid();

    engine::Ref<engine::DrawnMesh> m_outlineGrid;
    engine::Ref<engine::SceneObject> m_mapCenter;
    engine::Ref<engine::Collider> m_mapCollider;
    engine::Colour m_outlineGridColor;
    float m_offset = 0;   // squared distance from the grid's centre at which it starts to show
    bool m_isOutlineGridActivated = false;
    engine::Run m_fader;

    engine::Injected<IBattleController> m_battleController;
};
}
