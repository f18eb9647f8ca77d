/*
 * Lets a plain walking character stand in wherever the game expects a unit. StepStart hands it to
 * the camera and subscribes it to the input, Reaction stores the axis values that arrive as
 * messages, and StepFrame turns them into animation and heading. Nearly everything else in the
 * interface is answered with a fixed value, an empty reference or no action, so that callers can
 * treat it like a vehicle.
 */
#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/base/objects/Injected.h"
#include "engine/render/Camera.h"
#include "engine/resources/Fields.h"
#include "engine/scene/ClipPlayer.h"
#include "engine/scene/SceneObject.h"
#include "game/core/bus/Message.h"
#include "game/core/bus/SenderBase.h"
#include "game/core/values/Settings.h"
#include "game/interfaces/bots/ITarget.h"
#include "game/interfaces/data/consumables/Consumables.h"
#include "game/interfaces/vehicles/AimPointInfo.h"
#include "game/interfaces/vehicles/Axis.h"
#include "game/interfaces/vehicles/IInput.h"
#include "game/interfaces/vehicles/IMainCamera.h"
#include "game/interfaces/vehicles/ISight.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"

using namespace engine;

namespace KV
{
/// A character that the battle camera can follow. Its clip player walks it from the player's axes, and it faces where
/// the camera looks. It takes no part in the fight: it counts as destroyed and has no weapon, hit points or buffs.
class UnitBehaviour final : public NodeSenderBase, public virtual IUnitBehaviour, public virtual ITarget
{
public:
    void Fields(FieldList& fields) override
    {
        NodeSenderBase::Fields(fields);
        // The clip player has to be assigned here, because StepFrame uses it without a check.
        fields("animator", m_animator);
    }

    void StepStart() override
    {
        // From here on the camera follows this object, and StepFrame in turn takes its heading
        // from the camera.
        m_mainCamera->SetTarget(*this);
        // Paired with RemoveSubscriber in StepDestroy.
        m_input->AddSubscriber(*this);
    }

    void StepFrame() override
    {
        constexpr float deadZone = 0.1f;
        // Both axes must be inside the dead zone. With 0.05 and 0.2 the character already counts
        // as moving.
        const bool isStill = std::abs(m_vertical) < deadZone && std::abs(m_horizontal) < deadZone;
        // Both stop flags get the same value, as nothing here tells one foot from the other.
        m_animator->SetBool("IsStopRU", isStill);
        m_animator->SetBool("IsStopLU", isStill);
        m_animator->SetFloat("InputMagnitude", m_vertical > 0 ? m_vertical : m_horizontal);
        m_animator->SetFloat("Vertical", m_vertical);
        m_animator->SetFloat("Horizontal", m_horizontal);
        // Only the camera's yaw is taken over, so the character stays upright when the camera
        // looks up or down. While it stands still, the camera can circle it without turning it.
        if (!isStill)
            Here().SetAngles({0, m_mainCamera->Camera().Here().Angles().y, 0});
    }

    // Without this the input would keep a subscriber that no longer exists.
    void StepDestroy() override { m_input->RemoveSubscriber(*this); }

    // Keeps the last value of each axis until the next message, so StepFrame can run at its own
    // pace. Other messages and other axes are ignored.
    void Reaction(Message message, Params& parameters) override
    {
        if (message != Message::Axis)
            return;
        // The parameters are picked by their type: the Axis tells which value is meant, the float
        // is its amount.
        if (PickByValue<Axis>(parameters) == Axis::Horizontal)
            m_horizontal = PickByValue<float>(parameters);
        else if (PickByValue<Axis>(parameters) == Axis::Vertical)
            m_vertical = PickByValue<float>(parameters);
    }

    // Identity and place
    std::string Name() const override { return Here().Name; }
    // Always the local player's, whatever the owner id says.
    bool IsMine() const override { return true; }
    bool IsMineForEvents() const override { return true; }
    bool IsBot() const override { return false; }
    // Fixed, so SetIsDestroyed below can't change it. Code that skips destroyed units skips this
    // one too.
    bool IsDestroyed() const override { return true; }
    int OwnerID() const override { return 0; }
    int Team() const override { return -100; }
    // The character has no separate body or camera point, so all three questions lead to the same
    // object.
    Ref<SceneObject> Transform() const override { return Here(); }
    Ref<SceneObject> CameraPoint() const override { return Here(); }
    Ref<SceneObject> Body() const override { return Here(); }
    Vec3 Position() const override { return Here().Position(); }
    // Looked up at each call, and empty if the object carries no sight.
    Ref<ISight> Aimer() const override { return Here().Get<ISight>(); }

    // Values that it only stores
    bool IsDetected() const override { return m_isDetected; }
    void SetIsDetected(bool value) override { m_isDetected = value; }
    // Returns a reference, so there must be an object behind it. The character creates its own
    // settings and consumables for this.
    KV::Settings& Settings() const override { return *m_settings; }
    Consumables& InstalledBattleConsumables() const override { return *m_consumables; }
    Ref<engine::SharedView> SharedView() const override { return m_view; }
    void SetSharedView(Ref<engine::SharedView> view) override { m_view = view; }
    Ref<engine::TransformSync> TransformSync() const override { return m_transformSync; }
    void SetTransformSync(Ref<engine::TransformSync> sync) override { m_transformSync = sync; }
    // Others can subscribe, but nothing in this class raises it.
    Action<>& TargetDestroyed() override { return m_targetDestroyed; }

    // Requests that are mistakes
    TankData& Data() const override { throw std::logic_error("UnitBehaviour has no spawn record"); }
    // A reference can't be empty and there is no object to offer, so this throws, as Data does.
    KV::UnitOptions& UnitOptions() const override { throw std::logic_error("UnitBehaviour has no UnitOptions"); }

    // Logs the mistake but still returns a valid empty list, so the caller can go on.
    const std::vector<Ref<BattleBuff>>& ActiveBuffs() const override
    {
        Log::Error("Try get ActiveBuffs from UnitBehavior!");
        return m_noActiveBuffs;
    }

    std::vector<Ref<UnitsDB::IBuff>>& BlockedBuffs() override
    {
        Log::Error("Try get BlockedBuffs from UnitBehavior!");
        // The caller gets a list that it can change. Clearing it at each request keeps earlier
        // additions from coming back.
        m_noBlockedBuffs.clear();
        return m_noBlockedBuffs;
    }

    // The damage is not recorded anywhere, only the error with the character's name.
    void GiveDamage(IUnitBehaviour&, float, int, const std::vector<Setting>&) override
    {
        Log::Error("Try GiveDamage UnitBehavior: " + Name());
    }

    // Parts that it lacks
    Ref<IUnitIndicator> Indicator() override { return {}; }
    // Callers have to check for an empty reference here, as for the other parts in this group.
    Ref<IBuffController> BuffController() override { return {}; }
    Ref<ICritZoneController> CritZoneController() const override { return {}; }
    Ref<IUnitBattle> UnitBattle() const override { return {}; }
    Ref<IUnitWeapon> Weapon() const override { return {}; }
    // Empty for every shell type, in line with Weapon.
    Ref<IUnitWeapon> GetWeapon(ShellType) const override { return {}; }
    Ref<IAimingBehaviour> AimingBehaviour() const override { return {}; }
    Ref<ITurretController> TurretController() const override { return {}; }
    Ref<IHPSystem> HPSystem() const override { return {}; }
    Ref<IUIPlayer> PlayerData() const override { return {}; }
    Ref<IBotAI> BotAI() const override { return {}; }

    // Neutral answers
    Bounds BodyMeshBounds() const override { return {}; }
    LayerMask EnemyLayerMask() const { return {}; }
    float MaxShootAngle() const { return 0; }
    Bounds GetEntireAimBounds() const override { return {}; }
    LayerMask CheckObstacleMask() const override { return {}; }
    Vec3 Velocity() const override { return {}; }
    Vec3 LocalAngularVelocity() const override { return {}; }
    Vec3 FrontPoint() const override { return {}; }
    // The points in this group are placeholders at the origin and not places in the world near the
    // character. Position gives the real place.
    Vec3 TargetPosition() const override { return {}; }
    Vec3 PotentialPoint() const override { return {}; }
    Vec3 DestinationPoint() const override { return {}; }
    Vec3 ApproachPoint() const override { return {}; }
    AimPointInfo AimPoint() const override { return {}; }
    bool AimTargetable() const override { return false; }
    // Fixed at false, which matches the empty ApproachPoint. SetUseApproachPoint doesn't change
    // it.
    bool UseApproachPoint() const override { return false; }
    float PathUpdateInterval() const override { return 100; }
    float Odometer() const override { return 0; }
    float CurrentTurn() const override { return 0; }
    float WeaponReloadingProgress() const override { return 0; }
    bool IsRequirePrimaryFire() const override { return false; }
    bool Burst() const override { return false; }
    // Reports that no shot was fired. UseConsumable likewise reports that nothing was used.
    bool PrimaryFire(Vec3, Rotation) override { return false; }
    bool UseConsumable(int) override { return false; }
    // No armour is taken into account: an attack of 50 comes back as 50. It still costs nothing,
    // because ChangeHitPoints ignores the amount.
    int CalcDamage(int attack, Ref<Collider>, Ref<IUnitBehaviour>) override { return attack; }

    // Operations without effect
    void SetTransform(Ref<SceneObject>) override {}
    void SetIsDestroyed(bool) override {}
    void SetUseApproachPoint(bool) override {}
    void InitComponents(bool) override {}
    // There are no hit points to change, so damage ends here without a trace.
    void ChangeHitPoints(int, int, Vec3, ShellType, bool) override {}
    void AddDamagedCritZones(const std::vector<CritZoneType>&) override {}
    void DamageCritZones(int, const std::vector<CritZoneType>&) override {}
    void Explode() override {}
    // The character isn't moved either, so the given place and rotation are lost.
    void Respawn(Vec3, Rotation, bool, bool) override {}
    void SendMessageToFX(Message, Params) override {}
    void SendMessageToOnlySound(Message, Params) override {}
    void SetMarkedStatus(bool, bool) override {}
    void Turn(float) override {}
    // Contacts and triggers don't influence the character through this class.
    void TriggerEnter(Collider&) override {}
    void TriggerExit(Collider&) override {}
    void CollisionEnter(const Contact&) override {}
    void CollisionExit(const Contact&) override {}

private:
    Ref<ClipPlayer> m_animator;
    // Zero until the first axis message, so the character starts in the standing pose.
    float m_vertical = 0;
    float m_horizontal = 0;

    bool m_isDetected = false;
    // Created together with the character, so that Settings and InstalledBattleConsumables can be
    // called even before StepStart.
    Ref<KV::Settings> m_settings = New<KV::Settings>();
    Ref<Consumables> m_consumables = New<Consumables>();
    Ref<engine::SharedView> m_view;
    Ref<engine::TransformSync> m_transformSync;
    Action<> m_targetDestroyed;
    // Never filled in this class. It exists because ActiveBuffs returns a reference, which must
    // outlive the call.
    std::vector<Ref<BattleBuff>> m_noActiveBuffs;
    std::vector<Ref<UnitsDB::IBuff>> m_noBlockedBuffs;

    Injected<IInput> m_input;
    Injected<IMainCamera> m_mainCamera;
};

ENGINE_CLASS(UnitBehaviour)
}
