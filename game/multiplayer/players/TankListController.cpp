/*
 * Carries the destruction, detection and hiding of vehicles from one client to the others. The
 * public methods only send calls through the shared view; the effects happen in the receiving
 * methods, which StepCreate() registers. Destruction comes in as a message of the game controller,
 * goes to all clients and becomes a local UnitBattleDestroyed event on each. Vehicles travel as
 * player ids and are looked up again on arrival.
 */
#include "engine/base/objects/Creatable.h"
#include "engine/rooms/SharedView.h"
#include "engine/scene/SceneObject.h"
#include "game/core/bus/Message.h"
#include "game/core/bus/RtmSenderBase.h"
#include "game/core/values/Settings.h"
#include "game/interfaces/battle/IBattleController.h"
#include "game/interfaces/battle/IGameController.h"
#include "game/interfaces/battle/ITeamManager.h"
#include "game/interfaces/data/IUnitBattle.h"
#include "game/interfaces/data/TankData.h"
#include "game/interfaces/multiplayer/IUnitClassIndicators.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"

using namespace engine;

namespace KV::NET
{
/// Shares with the other clients which vehicles are destroyed, and which are detected or hidden.
class TankListController final : public RtmSenderBase, public virtual IUnitClassIndicators
{
public:
    void UnitDetected(Ref<IUnitBehaviour> target, Ref<IUnitBehaviour> performer) override;
    void UnitUndetected(Ref<IUnitBehaviour> target, int detectability) override;
    void UnitDestroyed(int playerID, int unitID) override;
    void Reaction(Message message, Params& parameters) override;

    void StepCreate() override;
    void StepStart() override;
    void StepDestroy() override;

private:
    // Any other detectability value counts as hidden.
    static constexpr int detected = 1;
    // Fills the performer's place when a vehicle is hidden; the receiver does not read it then.
    static constexpr int noPerformer = -1;

    void SetVisibleReceive(int playerID, int performer, int detectability);
    void UnitDestroyedNet(int playerID, int unitID) { Event(Message::UnitBattleDestroyed, {playerID, unitID}); }

    Ref<SharedView> m_view;
    Injected<ITeamManager> m_teamManager;
    Injected<IUI> m_ui;
    Injected<IGameController> m_gameController;
    Injected<IBattleController> m_battleController;
};

ENGINE_CLASS(TankListController)

void TankListController::StepCreate()
{
    RtmSenderBase::StepCreate();
    m_view = Here().Get<SharedView>();
    // The strings must match those given to Call() below. Registered in the create step, the
    // handlers are there before StepStart() runs.
    m_view->Handle("SetVisibleReceive", *this, &TankListController::SetVisibleReceive);
    m_view->Handle("UnitDestroyedNet", *this, &TankListController::UnitDestroyedNet);
}

void TankListController::StepStart()
{
    // Two directions: the UI hears the events of this object, and this object hears those of the
    // game controller.
    AddSubscriber(*m_ui);
    m_gameController->AddSubscriber(*this);
}

void TankListController::StepDestroy()
{
    // The controller may already be gone when this object is destroyed.
    if (m_gameController)
        m_gameController->RemoveSubscriber(*this);
    RtmSenderBase::StepDestroy();
}

void TankListController::Reaction(Message message, Params& parameters)
{
    // Drowning is treated as destruction. For both messages the victim has to be the parameter at
    // index 1.
    if (message != Message::Destroy && message != Message::Drown)
        return;
    const TankData& victim = parameters.at(1).As<IUnitBehaviour>()->Data();
    UnitDestroyed(victim.PlayerID(), victim.UnitBattle()->ID());
}

void TankListController::UnitDestroyed(int playerID, int unitID)
{
    // In the tutorial nothing is sent, so no UnitBattleDestroyed event comes from here either.
    if (!m_battleController->IsTutorial())
        m_view->Call("UnitDestroyedNet", Receivers::All, {playerID, unitID});
}

void TankListController::UnitDetected(Ref<IUnitBehaviour> target, Ref<IUnitBehaviour> performer)
{
    // A vehicle that is already detected causes no further call. The performer must not be null
    // once the earlier tests have passed.
    if (!target || target->IsDetected() || target->IsDestroyed() || target->Team() == performer->Team())
        return;
    m_view->Call("SetVisibleReceive", Receivers::Others, {target->OwnerID(), performer->OwnerID(), detected});
}

void TankListController::UnitUndetected(Ref<IUnitBehaviour> target, int detectability)
{
    // Only the client for which the target counts as its own reports it, so that not every client
    // sends the same call.
    if (!target || !target->IsMineForEvents())
        return;
    bool hidesHereToo = target->IsBot() && detectability != detected;   // the master sees its bots as anybody does
    // A bot that becomes hidden goes to all, this client included; a player's own vehicle goes
    // only to the others.
    m_view->Call("SetVisibleReceive", hidesHereToo ? Receivers::All : Receivers::Others,
        {target->OwnerID(), noPerformer, detectability});
}

void TankListController::SetVisibleReceive(int playerID, int performer, int detectability)
{
    // The vehicle may not exist on this client, in which case the call has no effect.
    Ref<IUnitBehaviour> unit = m_battleController->GetUnitByPlayerID(playerID);
    if (!unit)
        return;
    if (detectability == detected)
        m_teamManager->UnitAimed(unit, m_battleController->GetUnitByPlayerID(performer), false);
    else
        m_teamManager->UnitUndetected(unit);
    // Done for both cases, so that the setting here holds the very number that was sent.
    unit->Settings()[Setting::Detectability]->SetCurrent(float(detectability));
}
}
