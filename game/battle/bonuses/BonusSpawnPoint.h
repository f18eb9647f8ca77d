#pragma once

#include "engine/base/objects/Injected.h"
#include "engine/scene/Component.h"
#include "game/interfaces/battle/IBonusSpawnPoint.h"
#include "game/interfaces/battle/MapBonusType.h"
#include "game/interfaces/bots/ITarget.h"

namespace engine
{
class RoomClient;
}

namespace KV
{
class EventInfo;
class IBattleController;
class IDataContainer;
class IUnitBehaviour;
enum class EventId : int;

namespace UnitsDB
{
class IBuff;
}
}

namespace KV::Dustline
{
class MapBonusBase;
class MapBonusPointSettings;

/// A place where a bonus appears again and again. The master chooses buff and time, and gives the buff to the
/// collector.
class BonusSpawnPoint : public engine::Component, public virtual IBonusSpawnPoint, public virtual ITarget
{
public:
    /// A point without settings stays empty.
    void Activate(engine::Ref<MapBonusPointSettings> settings, int spawnPointId);
    virtual bool BlockForBots() const { return m_blockForBots; }

    bool HaveActiveBonusForBots() const override { return m_currentBonus && !m_blockForBots; }
    MapBonusType CurrentMapBonusType() const override;
    int SpawnPointIdOnMap() const override { return m_spawnPointId; }
    engine::Ref<MapBonusBase> CurrentBonus() const { return m_currentBonus; }

    bool AimTargetable() const override { return false; }
    bool UseApproachPoint() const override { return false; }
    void SetUseApproachPoint(bool value) override {}
    float PathUpdateInterval() const override { return 2; }
    engine::Vec3 DestinationPoint() const override;
    engine::Vec3 ApproachPoint() const override { return DestinationPoint(); }
    engine::Action<>& TargetDestroyed() override { return m_targetDestroyed; }

    void Fields(engine::FieldList& fields) override;
    void StepCreate() override;
    void StepFrame() override;
    void StepDestroy() override;

protected:
    using Units = std::vector<engine::Ref<IUnitBehaviour>>;

    virtual void CreateBonus();
    /// The vehicles that get the buff when this player collects the bonus.
    virtual Units GetTargets(int playerId) const;
    /// Called for each target that this client drives, in addition to the buff.
    virtual void ApplyLocalSpecialEffects(IUnitBehaviour& vehicle) {}
    /// Takes the values that a template sets.
    void CopyFields(const BonusSpawnPoint& other);
    std::vector<engine::Ref<engine::Collider>> BumpersWithin(float radius) const;

    engine::Injected<IBattleController> m_battleController;

private:
    void ScheduleSpawn(int delayMilliseconds);
    void OnSpawnBonus(EventId id, const EventInfo& info);
    void OnCollectBonus(EventId id, const EventInfo& info);
    void GiveBuff(IUnitBehaviour& target) const;

    engine::Ref<engine::SceneObject> m_bonusPoint;
    bool m_blockForBots = false;

    int m_spawnPointId = -1;
    engine::Ref<MapBonusPointSettings> m_settings;
    std::optional<double> m_nextSpawnTime;   // game time
    int m_needBuffId = -1;
    engine::Ref<MapBonusBase> m_currentBonus;
    engine::Ref<UnitsDB::IBuff> m_currentBuff;
    engine::Action<> m_targetDestroyed;

    engine::Injected<IDataContainer> m_dataContainer;
    engine::Injected<engine::RoomClient> m_rooms;
};
}
