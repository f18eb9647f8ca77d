#pragma once

#include "engine/base/objects/Injected.h"
#include "game/core/bus/ISubscriber.h"
#include "game/interfaces/bots/IBotAI.h"

namespace engine
{
class SharedView;
}

namespace Navigation
{
class IBotMovable;
class IBotMover;
class IMovable;
class ISeekerPointOnNavMesh;
}

namespace KV
{
namespace Bot::Consumables
{
class IUseConsumableBotEvent;
}
class AimPointInfo;
class BotController;
class IBaseDispatcher;
class IBattleController;
class IBattleTutorial;
class IBotSettings;
class IDispatcherStartPoints;
class IPlayerListController;
class ITargetManager;
class IUnitBehaviour;
class TankData;
enum class EventId : int;

/// The AI of a bot's vehicle. On the master it drives and fires; the dummies on the other clients only hold the same
/// objects.
class BotAI : public engine::Object, public virtual IBotAI, public virtual ISubscriber
{
public:
    /// The two ids choose the mover and the seeker: dummies take fake ones.
    explicit BotAI(IUnitBehaviour& vehicle, std::string_view moverId = "",
        std::string_view seekerId = "SeekerPointOnNavMeshByOuterObstacle");

    /// Builds the behaviours and subscribes to the battle. The factories call it once the collaborators are injected.
    virtual void Setup();

    // For the vehicle
    float XAxisControl() const override { return m_botXAxisControl; }
    float YAxisControl() const override { return m_botYAxisControl; }
    bool FireButtonPressed() const override { return m_botFireButtonPressed; }
    engine::Ref<ITarget> AimTarget() const override;
    engine::Vec3 UnitTargetDirection() const override;
    engine::Ref<BotBehaviour> CurrentBehaviour() const override { return m_currentBehaviour; }
    void Init(BotBehaviours kind) override;
    void Update() override;
    void SubscribeBehaviour() override;
    void Unsubscribes() override;
    void OnBotTakesDamage(const EventInfo& info) override;
    void OnBotAimed(int player, int target, bool isAimed, bool isWeaponReady) override;
    void OnBotDestroy() override;

    // Orders of states and tactics
    virtual void MoveTo(engine::Vec3 point, bool force);
    virtual void MoveTo(engine::Ref<Navigation::IMovable> movable, bool force);
    virtual void Rotate(float xAxis);
    virtual void StopMove();
    bool ContinueMove();   // false when the move has ended
    virtual void Fire();
    virtual bool UseConsumable(int consumableId);
    bool Disabled() const { return m_botDisabled; }
    void SetDisabled(bool value) { m_botDisabled = value; }

    // The vehicle
    engine::Ref<IUnitBehaviour> Unit() const { return m_unit; }
    void SetUnit(engine::Ref<IUnitBehaviour> unit) { m_unit = unit; }
    engine::Ref<Navigation::IBotMovable> UnitAsBot() const;   // none for a vehicle that no bot can drive
    void SetUnitAsBot(engine::Ref<Navigation::IBotMovable> unit) { m_unitAsBot = unit; }
    engine::Ref<KV::BotController> BotController() const;
    engine::Ref<engine::SharedView> SharedView() const;
    TankData& VehicleData() const;
    std::string Name() const;
    bool IsDestroyed() const;
    engine::Vec3 Position() const;
    AimPointInfo AimPoint() const;
    float WeaponReloadingProgress() const;
    bool TargetAimed() const { return m_targetAimed; }

    // The move
    bool IsStoped() const { return m_stopped; }
    engine::Vec3 TargetMove() const { return m_targetMove; }
    engine::Vec3 CurrentWaypoint() const;
    std::vector<engine::Vec3> Path() const;
    bool EndedMove() const;
    bool BeganMove() const;
    bool Paused() const;   // the mover gives no axes for the moment

    IBotSettings& BotSettings() const { return *m_botSettings; }
    virtual void BattleEnded(EventId id, const EventInfo& info);
    std::string Description() const override { return "[BotAI]"; }
    void SetDescription(const std::string& name) {}   // the description is fixed
    void Reaction(Message message, engine::Params& parameters) override;

protected:
    /// Whether Update runs the behaviour. When it doesn't, the behaviour stays in its waiting state.
    virtual bool RunsBehaviour() const { return true; }
    virtual void InitBotBehaviours(BotBehaviours kind);
    virtual void SetBotBehaviour(engine::Ref<BotBehaviour> behaviour);
    bool CanUpdate() const;
    bool MoverDrivesUnit() const;
    void PullTrigger(bool mayFire);

    float m_botXAxisControl = 0;
    float m_botYAxisControl = 0;
    bool m_botFireButtonPressed = false;
    bool m_botDisabled = false;
    engine::Vec3 m_targetMove;
    engine::Ref<IUnitBehaviour> m_unit;
    engine::Ref<BotBehaviour> m_currentBehaviour;
    engine::Injected<Navigation::IBotMover> m_botMover;

private:
    void BeginMove(engine::Vec3 point, engine::Vec3 direction);
    engine::Vec3 PointNear(const Navigation::IMovable& movable) const;

    bool m_stopped = false;
    bool m_battleEnded = false;
    bool m_targetAimed = false;
    engine::Ref<Navigation::IBotMovable> m_unitAsBot;
    engine::Ref<BotBehaviour> m_targetBehaviour;
    engine::Ref<BotBehaviour> m_fighterBehaviour;
    engine::Ref<BotBehaviour> m_agressorBehaviour;
    engine::Ref<BotBehaviour> m_tutorialBehaviour;   // in the tutorial's battle only

    engine::Injected<IBattleController> m_battleController;
    engine::Injected<IBotSettings> m_botSettings;
    engine::Injected<IPlayerListController> m_playerListController;
    engine::Injected<IBaseDispatcher> m_baseDispatcher{engine::Optional};
    engine::Injected<Navigation::ISeekerPointOnNavMesh> m_seekerPointOnNavMesh;
    engine::Injected<IBattleTutorial> m_battleTutorial{engine::Optional};
    engine::Injected<IDispatcherStartPoints> m_dispatcherStartPoints;
    engine::Injected<Bot::Consumables::IUseConsumableBotEvent> m_useConsumableBotEvent;
    engine::Injected<ITargetManager> m_targetManager;
};
}
