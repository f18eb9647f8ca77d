/*
 * Connects the tutorial to the battle around it and brings it to its end. StepStart subscribes and
 * then waits; the first MainTankAppeared event locks the denied controls and takes the first step
 * through NextStep, after which m_currentStepIndex shows that the walk has begun. The last step,
 * the skip key and a quit to the hangar meet in Complete, which records the tutorial in the
 * profile, ends the battle, leaves the room and destroys the object. StepDestroy frees the
 * controls and undoes the subscriptions.
 */
#include "game/progression/lessons/BattleTutorial.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/rooms/RoomClient.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/templates/Template.h"
#include "game/core/bus/ISender.h"
#include "game/core/bus/Message.h"
#include "game/core/values/Clamper.h"
#include "game/core/values/Setting.h"
#include "game/interfaces/ads/IAppsFlyerImpl.h"
#include "game/interfaces/battle/EndBattleCause.h"
#include "game/interfaces/battle/IBattleController.h"
#include "game/interfaces/battle/IHPSystem.h"
#include "game/interfaces/battle/ISpawnPoints.h"
#include "game/interfaces/battle/ITeamManager.h"
#include "game/interfaces/battle/statistics/IBattleStatistics.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/IUnitHangar.h"
#include "game/interfaces/economy/HangarController.h"
#include "game/interfaces/multiplayer/Dispatcher.h"
#include "game/interfaces/multiplayer/EventId.h"
#include "game/interfaces/multiplayer/EventInfo.h"
#include "game/interfaces/multiplayer/IBaseDispatcher.h"
#include "game/interfaces/multiplayer/IPlayerListInfo.h"
#include "game/interfaces/multiplayer/IUIPlayer.h"
#include "game/interfaces/progression/tutorial/ICheckPoint.h"
#include "game/interfaces/progression/tutorial/ITutorialTarget.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/vehicles/ButtonKey.h"
#include "game/interfaces/vehicles/ButtonMode.h"
#include "game/interfaces/vehicles/IInput.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"
#include "game/progression/lessons/TutorialBot.h"
#include "game/progression/tutorial/TutorStep.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(BattleTutorial)
ENGINE_CLASS(BattleTutorialCars)
ENGINE_CLASS(BattleTutorialTavro)

namespace
{
constexpr int battleTutorialNumber = 0;   // in the profile's list of accomplished tutorials
}

void TutorBotRatios::Fields(FieldList& fields) { fields("id", ID)("ratios", Ratios); }

void BattleTutorial::Fields(FieldList& fields)
{
    NodeSenderBase::Fields(fields);
    fields("steps", m_steps)("denyButtons", m_denyButtons)("denyAxises", m_denyAxises)(
        "consumableIds", m_consumableIds);
    fields("ratiosForMe", m_ratiosForMe)("botRatios", m_botRatios)("arrowTemplate", m_arrowTemplate);
    fields("customAllySpawnPoint", m_customAllySpawnPoint)("currentBattleLesson", m_currentBattleLesson);
}

// Lifecycle

/// Not the input hub, which would repeat each click that the interface reports.
std::vector<Ref<ISender>> BattleTutorial::Senders() const { return {m_ui.TheRef(), m_baseDispatcher.TheRef()}; }

void BattleTutorial::StepCreate()
{
    Dispatcher::Subscribe(EventId::BattleEnd, Bind<&BattleTutorial::OnBattleEnd>(this));
    Dispatcher::Subscribe(EventId::TankTakesDamage, Bind<&BattleTutorial::OnUnitTakesDamage>(this));
}

void BattleTutorial::StepStart()
{
    if (m_profile->BattleTutorialCompleted())
        return Destroy(*this);
    m_ownConsumables = OwnConsumables(*m_mainData->SelectedHangarUnit());
    // The links run both ways: the senders' messages reach Reaction, while the input and the
    // interface receive what this object sends, such as EnableAxis and TutorialTask.
    for (const Ref<ISender>& sender : Senders())
        sender->AddSubscriber(*this);
    AddSubscriber(m_input.TheRef());
    AddSubscriber(m_ui.TheRef());
    Dispatcher::Subscribe(EventId::MainTankAppeared, Bind<&BattleTutorial::OnMainTankAppeared>(this));
    if (m_attribution)
        m_attribution->TrackBattleTutorStart(m_profile->ID());
}

void BattleTutorial::StepDestroy()
{
    // A skip can come before the steps have freed every denied control, so the whole list is
    // allowed again here.
    AllowControls(m_denyAxises, m_denyButtons, true);
    m_ownConsumables.PutBack();
    for (const Ref<ISender>& sender : Senders())
        if (sender)
            sender->RemoveSubscriber(*this);
    Dispatcher::Unsubscribe(EventId::BattleEnd, Bind<&BattleTutorial::OnBattleEnd>(this));
    Dispatcher::Unsubscribe(EventId::TankTakesDamage, Bind<&BattleTutorial::OnUnitTakesDamage>(this));
    Dispatcher::Unsubscribe(EventId::MainTankAppeared, Bind<&BattleTutorial::OnMainTankAppeared>(this));
}

void BattleTutorial::Reaction(Message message, Params& parameters)
{
    // Only the press counts; acting on the release as well would skip two tooltips with one
    // stroke.
    const bool isKeyDown = message == Message::Button && PickByValue<ButtonMode>(parameters) == ButtonMode::Down;
    if (isKeyDown && PickByValue<ButtonKey>(parameters) == ButtonKey::SkipTooltip)
        SkipTooltip();
    else if (isKeyDown && PickByValue<ButtonKey>(parameters) == ButtonKey::SkipTutor)
        Skip(true);
    else if (message == Message::QuitToHangar)
        Skip(false);
    else if (message == Message::CapturedBase)
        OnBaseCaptured();
    else if (message == Message::WindowAppeared && CurrentStep() &&
        PickByValue<KELWindow>(parameters) == m_waitForWindow)
        SendTask(*CurrentStep());
}

// Queries and registration

bool BattleTutorial::IsCompleted() const
{
    return std::ranges::count(m_profile->AccomplishedTutorials(), battleTutorialNumber);
}

const TutorStep* BattleTutorial::CurrentStep() const
{
    // The cast turns -1 into the largest size_t, so one comparison rejects both ends: with 12
    // steps, -1 and 12 give null, 0 and 11 give a step.
    return size_t(m_currentStepIndex) < m_steps.size() ? &m_steps[size_t(m_currentStepIndex)] : nullptr;
}

const std::vector<Vec3>& BattleTutorial::BotPoints() const
{
    static const std::vector<Vec3> none;
    return CurrentStep() ? CurrentStep()->BotPoints : none;
}

IUnitBehaviour& BattleTutorial::Player() const { return *m_battleController->CurrentUnit(); }

SceneObject& BattleTutorial::FirstSpawnPoint() const
{
    // Team 0 reads the first list of points and any other team the second. A map without that list
    // or without a point in it makes at() throw.
    return *m_spawnPoints->Points().at(m_mainData->PlayerListInfo().MyTeam() != 0).at(0);
}

void BattleTutorial::AddCheckPoint(Ref<ICheckPoint> checkPoint)
{
    // Keeps the list sorted by ID whatever the order of registration: 5 added to 2 and 8 lands
    // between them.
    m_checkPoints.insert(
        std::ranges::lower_bound(m_checkPoints, checkPoint->ID(), {}, [](const auto& known) { return known->ID(); }),
        checkPoint);
}

void BattleTutorial::AddTutorialTarget(Ref<ITutorialTarget> target)
{
    // The first target with an ID stays; a later one is logged and dropped.
    if (!m_tutorialTargets.emplace(target->ID(), target).second)
        Log::Error(Format("TutorialTargets already Contains Key '{0}' names {1}", target->ID(), target->Root()->Name));
}

/// A skipped tutorial is recorded like a finished one.
void BattleTutorial::Complete(bool layoutRequest)
{
    if (IsDying())   // the player skips in the moment in which the last step ends
        return;
    StopRoutines();
    // Only raises the index: 0 becomes 1, while 3 stays 3.
    m_profile->SetTutorialIndex(std::max(m_profile->TutorialIndex(), 1));
    if (!IsCompleted())
        m_profile->AccomplishedTutorials().push_back(battleTutorialNumber);
    if (m_attribution)
        m_attribution->TrackBattleTutorComplete(m_profile->ID());
    m_battleStatistics->BattleStats().Set("ProperEndBattle", 1);
    HangarController::HangarReenter();
    // The request is true after the last step or the skip key, and false when the player quits to
    // the hangar.
    m_battleController->EndBattle(EndBattleCause::FinishedTutorial, layoutRequest);
    m_profile->SaveToServer();   // with the totals that now include this battle
    LeaveRoom();
    Destroy(*this);
}

void BattleTutorial::LeaveRoom()
{
    m_rooms->Disconnect();
    m_rooms->SetOffline(false);
}

// Battle events

void BattleTutorial::OnMainTankAppeared(EventId, const EventInfo&)
{
    // Player and unit are used without a check, so this handler relies on the event coming only
    // when both exist.
    IUnitBehaviour& vehicle = *m_mainData->PlayerListInfo().MyPlayer()->CurrentUnit();
    m_arrow->Create(*m_container, m_arrowTemplate, *vehicle.Transform());
    m_baseDispatcher->TutorialPreparation();
    // A later appearance gets its arrow and preparation again but must not repeat the rest: it
    // would restart the walk's set-up and lock controls that the steps have already freed.
    if (m_currentStepIndex >= 0)
        return;
    for (Setting name : m_ratiosForMe.Names())
        if (Ref<Clamper> value = vehicle.Settings().TryGetValue(name))
            value->Multiply(m_ratiosForMe[name]->Current());
    // An old record is taken out while the lessons run, so IsCompleted is false until Complete
    // adds the number again.
    std::erase(m_profile->AccomplishedTutorials(), battleTutorialNumber);
    AllowControls(m_denyAxises, m_denyButtons, false);
    NextStep();
}

/// The player's hit points are raised back to half after each hit.
void BattleTutorial::OnUnitTakesDamage(EventId, const EventInfo& info)
{
    constexpr int victimItem = 0, attackerItem = 2;
    Ref<IUIPlayer> me = m_mainData->PlayerListInfo().MyPlayer();
    if (!me || !me->CurrentUnit())
        return;
    const auto& hit = info.As<EventInfo_U>();
    // The victim is tested first, so a hit that the player deals to himself only restores his
    // points. Other hits of his are passed on once an enemy has been sent.
    if (hit.Item(victimItem).As<int>() == me->ID())
    {
        IHPSystem& health = *me->CurrentUnit()->HPSystem();
        const float half = float(health.MaxArmor()) / 2;
        // With a maximum of 1000, 400 is raised to 500, while 500 and 600 are left alone.
        if (float(health.Armor()) < half)
            health.SetArmor(Rounded(half), me->ID(), 0, false);
    }
    else if (hit.Item(attackerItem).As<int>() == me->ID() && m_enemy)
        m_enemy->OnPlayerHit();
}

// Neither records the tutorial nor destroys the object; Complete does both.
void BattleTutorial::OnBattleEnd(EventId, const EventInfo&)
{
    StopRoutines();
    LeaveRoom();
}

void BattleTutorial::OnBaseCaptured()
{
    // Bots of both teams explode, the ally included; wrecks, empty entries and human players are
    // passed over.
    for (const Ref<IUnitBehaviour>& unit : m_battleController->Units().Values())
        if (unit && unit->IsBot() && !unit->IsDestroyed())
        {
            unit->Explode();
            Tell(*m_teamManager, Message::UnitBattleDestroyed, {unit});
        }
}
}
