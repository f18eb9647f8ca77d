#pragma once

#include "game/ui/framework/core/VNController.h"

namespace KV
{
class Clamper;
class EventInfo;
class IBattleController;
class IMainCamera;
class IRoutineManager;
class IUnitIndicator;
class ItemBattleTankIndicator;
enum class EventId : int;

/// Keeps a marker over every vehicle that the player may see. For his own vehicle it also shows from where it was hit,
/// a warning at low health, and a mark over the locked target.
class WndBattleIndicators final : public VNController
{
public:
    engine::Ref<ItemBattleTankIndicator> MarkerOf(const engine::Ref<IUnitIndicator>& unit) const;   // or none
    void ClearEnemyIndicators();
    /// Returns the game time of the last hit that turned the arrow to the attacker.
    double AttackPositionUpdateTime() const { return m_attackPositionUpdateTime; }

    void Fields(engine::FieldList& fields) override;
    void Init() override;
    void StepLate() override;
    void StepDestroy() override;
    void KELEventHandler(KELEvent event, KELParams& param) override;
    void UpdateEventHandler(KELUpdateType type) override;
    void OnViewActivate() override { RefreshMarkers(); }

private:
    struct Marker
    {
        engine::Ref<IUnitIndicator> unit;
        engine::Ref<ItemBattleTankIndicator> item;
    };

    void AddIndicators();
    void UpdateOrAddIndicator(const engine::Ref<IUnitIndicator>& unit);
    engine::Routine WaitForVehicleSpawn(Marker marker);
    void UpdateIndicator(const Marker& marker);
    void RemoveMarkers(const std::function<bool(const engine::Ref<IUnitIndicator>&)>& goes);
    void SyncIndicators();
    void RefreshMarkers();

    void OnHit(const KELParams& param);
    void OnBlast(EventId id, const EventInfo& info);
    void UpdatePositionAttackDirection();
    void AddMessageToItem(const KELParams& param);

    void UpdateAimingMarker();
    void ResetAnimation();

    engine::Ref<VNController> m_panelTankIndicators;
    engine::Ref<VNController> m_aimingPanel;
    engine::Ref<engine::SceneObject> m_rectTransformAttackDirection;   // an arrow that points up
    bool m_showDistances = false;

    std::vector<Marker> m_items;
    engine::Ref<KELController> m_aimingMarker;
    engine::Vec3 m_attackerPosition;
    double m_attackPositionUpdateTime = 0;
    engine::Ref<Clamper> m_hp;   // of the own vehicle; none before its first hit

    engine::Injected<IBattleController> m_battleController;
    engine::Injected<IMainCamera> m_mainCamera;
    engine::Injected<IRoutineManager> m_routineManager;
};
}
