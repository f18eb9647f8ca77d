#pragma once

#include "engine/base/maths/Math.h"
#include "engine/rooms/IStateSource.h"
#include "engine/scene/Component.h"
#include "game/interfaces/multiplayer/HistoryItem.h"

namespace engine
{
class SharedView;
}

namespace KV
{
class ITurretController;
class IUnitBehaviour;

/// Shares turret, steering, hit points and a few parameters of a vehicle with its copies. It stands on the vehicle's
/// root object before the vehicle's model has loaded; Init hands it the vehicle.
class NetworkSync final : public engine::Component, public virtual engine::IStateSource
{
public:
    void Init(engine::Ref<ITurretController> turretController, IUnitBehaviour& unit, engine::SharedView& view);
    /// A respawn before Init happens in Init.
    void Respawn(engine::Vec3 position, engine::Rotation rotation, bool restoreLife, bool firstTime);

    void WriteState(engine::ValueList& out) override;
    void ReadState(const engine::ValueList& in) override;
    void StepFrame() override;
    void TriggerEntered(engine::Collider& other) override;
    void TriggerLeft(engine::Collider& other) override;
    void ContactBegan(const engine::Contact& contact) override;
    void ContactEnded(const engine::Contact& contact) override;

private:
    struct CachedRespawn
    {
        engine::Vec3 position;
        engine::Rotation rotation;
        bool restoreLife;
        bool firstTime;
    };

    HistoryItem CollectState() const;
    void ApplyHitPoints(int hitPoints);

    double m_lastReceiveDataMoment = 0;   // game time of the last record, written or read
    HistoryItem m_currentHistoryItem;
    std::optional<CachedRespawn> m_cachedRespawn;
    engine::Ref<ITurretController> m_turretController;
    engine::Ref<IUnitBehaviour> m_unit;
    engine::Ref<engine::SharedView> m_sharedView;
};
}
