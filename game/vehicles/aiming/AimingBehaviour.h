#pragma once

#include "engine/base/objects/Injected.h"
#include "engine/physics/Physics.h"
#include "game/core/bus/SubscriberComponent.h"
#include "game/interfaces/devtools/IGizmos.h"
#include "game/interfaces/vehicles/AimPointInfo.h"
#include "game/interfaces/vehicles/IAimingBehaviour.h"

namespace KV
{
class BattleDataContainer;
class IBattleController;
class ICollidersContainer;
class IGameData;
class ILogger;
class IMainCamera;
class IOptions;

/// The target lock of the player's own vehicle. While fire is held it locks the nearest enemy in range; an enemy under
/// the camera's centre ray is locked too. Without the option AutoAim nothing is locked: the player has to steer at
/// an enemy, and the gun takes it only while it is straight ahead.
class AimingBehaviour final : public SubscriberComponent<>, public virtual IAimingBehaviour, public virtual IGizmos
{
public:
    enum class LockingStates
    {
        Idle,
        Locked,
        MovePoint,   // the lock holds while the centre of the screen stays within the target's rectangle
    };

    AimPointInfo AimPoint() const override { return m_aimPointInfo; }
    void SetAimPoint(AimPointInfo info) override { m_aimPointInfo = info; }
    void Init(IUnitBehaviour& unit) override;
    void Aiming() override;   // every frame while fire is held
    void ResetGunsight() override;   // every frame while it is not
    /// Publishes a lock decision without storing it.
    void SetNewAimPointInfo(AimPointInfo pointInfo) override;

    int Team() const;
    float MaxAimDistance() const { return 1500; }   // of aiming as such; a lock reaches as far as the weapon does
    engine::Ref<engine::SceneObject> Turret() const;
    engine::Ref<engine::SceneObject> ShotPoint() const { return m_shotPoint; }
    void SetShotPoint(engine::Ref<engine::SceneObject> muzzle) { m_shotPoint = muzzle; }
    const engine::Hit& HitFromCamera() const { return m_hitFromCamera; }   // of the camera's centre ray
    void SetHitFromCamera(const engine::Hit& hit) { m_hitFromCamera = hit; }

    LockingStates LockingState() const { return m_lockingState; }
    void SetLockingState(LockingStates state);
    /// Returns whether the barrel points at the candidate and some part of it is in plain sight.
    bool CheckTarget2(const engine::Ref<IUnitBehaviour>& candidate) const;
    /// A record for the first part of the candidate that is in plain sight, whatever the barrel does; else `otherwise`.
    AimPointInfo VisiblePointOf(const engine::Ref<IUnitBehaviour>& candidate, AimPointInfo otherwise) const;
    /// Returns whether the vehicle lost the lock within the last moments.
    bool WasReleasedRecently(const engine::Ref<IUnitBehaviour>& unit) const;

    void DrawGizmos() override;
    void Fields(engine::FieldList& fields) override;
    std::string Description() const override;   // the scene object's name
    void SetDescription(const std::string& name);
    void Reaction(Message message, engine::Params& parameters) override;

private:
    void ApplyAutoAimOption();
    void FindTarget();
    bool IsStraightAhead(const IUnitBehaviour& other) const;
    engine::Ref<IUnitBehaviour> BestCandidate() const;
    std::optional<engine::Vec3> FirstVisibleVector(const IUnitBehaviour& candidate) const;
    void OnCameraPointChanged();
    void FollowCamera();
    void MovePoint();
    AimPointInfo GetAimPointFromHit(const engine::Hit& hit) const;
    engine::Rectangle GetScreenRect(const engine::Bounds& bounds) const;
    void AnnounceAim(int targetId, bool isAimed) const;

    engine::Vec3 m_aimCapture{0.05f, 0.05f, 0};   // x: the widest angle between barrel and candidate, in degrees
    std::vector<engine::Vec3> m_checkingVectors{
        {0, 1, 0}, {0.75f, 1, 0}, {-0.75f, 1, 0}, {0, 1, 2.25f}, {0, 1, -2.25f}};

    engine::Ref<IUnitBehaviour> m_unit;
    engine::Ref<engine::SceneObject> m_shotPoint;
    float m_aimingDistance = 15;
    bool m_isAutoAim = false;
    LockingStates m_lockingState = LockingStates::Idle;
    AimPointInfo m_aimPointInfo;
    engine::Hit m_hitFromCamera;
    std::unordered_map<engine::Ref<IUnitBehaviour>, double> m_releaseTimes;   // real time

    engine::Injected<BattleDataContainer> m_battleData;
    engine::Injected<IBattleController> m_battleController;
    engine::Injected<ICollidersContainer> m_collidersContainer;
    engine::Injected<IGameData> m_gameData;
    engine::Injected<IMainCamera> m_mainCamera{engine::Optional};
    engine::Injected<IOptions> m_options;
    engine::Injected<ILogger> m_logger{"aiming"};
};
}
