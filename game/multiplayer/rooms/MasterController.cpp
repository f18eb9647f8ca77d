#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/rooms/ISpawned.h"
#include "engine/rooms/IStateSource.h"
#include "engine/rooms/SharedView.h"
#include "engine/scene/World.h"
#include "game/core/bus/Message.h"
#include "game/core/bus/RtmSenderBase.h"
#include "game/core/log/ILogger.h"
#include "game/interfaces/battle/IBattleController.h"
#include "game/interfaces/battle/IGameController.h"
#include "game/interfaces/battle/ISpawnPoints.h"
#include "game/interfaces/battle/buffs/IBuffDispatcher.h"
#include "game/interfaces/battle/statistics/IStatistics.h"
#include "game/interfaces/bots/IBotDispatcher.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/multiplayer/Dispatcher.h"
#include "game/interfaces/multiplayer/IMaster.h"
#include "game/interfaces/multiplayer/IPlayerListController.h"
#include "game/interfaces/multiplayer/RoomKey.h"
#include "game/interfaces/multiplayer/Stage.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/vehicles/Axis.h"
#include "game/interfaces/vehicles/ButtonKey.h"
#include "game/interfaces/vehicles/IInput.h"

using namespace engine;

namespace KV::NET
{
namespace
{
constexpr float farthestApart = 10;   // seconds between the master's clock and the own one: a master may hang as long
}

/// The room's stage and clock. Every client has a copy, and the master's closes the room. The others follow the
/// master's clock, since its last hits and scores come before its last second. But all count the time themselves too,
/// so that no master can stop the clock or move it far, and the next one goes on with the right time.
class MasterController final : public RtmSenderBase,
                               public virtual IMaster,
                               public virtual IStateSource,
                               public virtual ISpawned
{
public:
    int TimeToClose() const override { return m_mainData->TimeToCloseRoom() - Cut(m_timer); }
    float Timer() const override { return m_timer; }
    bool TeamDamage() const override { return true; }
    void SetTeamDamage(bool) override {}
    KV::Stage Stage() const override { return m_stage; }
    void SetStage(KV::Stage stage) override { m_view->Call("SetStageNet", Receivers::All, {stage}); }

    void Reaction(Message, Params&) override {}
    void WriteState(ValueList& out) override { out.push_back(m_timer); }
    void ReadState(const ValueList& in) override;

    void OnSpawned(int sender, double time, SharedView& view) override;
    void Fields(FieldList& fields) override;
    void StepCreate() override;
    void StepStart() override;
    void StepFrame() override;
    void StepDestroy() override;

private:
    void CountTime();
    void SetStageNet(KV::Stage stage);
    void TakeStage(KV::Stage stage);
    void CloseRoom();
    Routine PublishTimeToClose();
    void ShowRoomProperties() const;
    void EnableControls(bool value);
    void OnBattleStart(EventId, const EventInfo&);
    void OnNowImMaster(EventId id, const EventInfo& info);

    bool m_debug = false;
    float m_timer = 0.01f;   // seconds since the room opened, by the master's clock
    float m_ownTimer = m_timer;   // as counted here
    double m_countedAt = Time().RealTime();
    KV::Stage m_stage = KV::Stage::WaitForResponse;
    bool m_hasClosedRoom = false;   // each master does it until the battle starts: the last one may have left half-way
    Ref<SharedView> m_view;
    Ref<Room> m_room;

    Injected<IStatistics> m_statistics;
    Injected<IInput> m_input;
    Injected<IMainData> m_mainData;
    Injected<IGameController> m_gameController;
    Injected<IUI> m_ui;
    Injected<IBuffDispatcher> m_buffDispatcher{Optional};
    Injected<IBattleController> m_battleController;
    Injected<ISpawnPoints> m_spawnPoints;
    Injected<IPlayerListController> m_playersListController;
    Injected<ILogger> m_logger{"battle"};
};

ENGINE_CLASS(MasterController)

void MasterController::Fields(FieldList& fields)
{
    RtmSenderBase::Fields(fields);
    fields("debug", m_debug);
}

/// Calls and a change of master may arrive in the same frame as the object, before its start step.
void MasterController::StepCreate()
{
    RtmSenderBase::StepCreate();
    m_room = m_rooms->CurrentRoom();
    m_view = Here().Get<SharedView>();
    m_view->Handle("SetStageNet", *this, &MasterController::SetStageNet);
    Dispatcher::Subscribe(EventId::BattleStart, Bind<&MasterController::OnBattleStart>(this));
    Dispatcher::Subscribe(EventId::NowImMaster, Bind<&MasterController::OnNowImMaster>(this));
}

/// A master could leave any number of them behind, and the next one would have to run them all.
void MasterController::OnSpawned(int sender, double, SharedView&)
{
    if (FindAll<MasterController>(Inactive::Skip).size() == 1)
        return;
    m_logger->Warning("refused: a second master object of player {0}", sender);
    Destroy(Here());
}

void MasterController::StepStart()
{
    const Ref<ISubscriber> subscribers[] = {m_ui.TheRef(), m_spawnPoints.TheRef(), m_buffDispatcher.TheRef(),
        m_input.TheRef(), m_playersListController.TheRef(), m_statistics.TheRef(), m_gameController.TheRef()};
    for (const Ref<ISubscriber>& subscriber : subscribers)
        if (subscriber)
            AddSubscriber(subscriber);
    m_battleController->RegisterMaster(*this);

    EnableControls(false);
    if (m_rooms->IsMaster())
        m_room->SetProperties({{RoomKey::Stage, int(m_stage)}});
    else if (m_room->Properties().Has(RoomKey::Stage))
        TakeStage(KV::Stage(m_room->Properties().At(RoomKey::Stage).Or(0)));
    RunRoutine(PublishTimeToClose());
}

/// Whoever leaves before the battle begins needs his sticks in the garage.
void MasterController::StepDestroy()
{
    EnableControls(true);
    Dispatcher::Unsubscribe(EventId::BattleStart, Bind<&MasterController::OnBattleStart>(this));
    Dispatcher::Unsubscribe(EventId::NowImMaster, Bind<&MasterController::OnNowImMaster>(this));
    RtmSenderBase::StepDestroy();
}

void MasterController::StepFrame()
{
    if (m_debug)
        ShowRoomProperties();
    CountTime();
    if (m_stage == KV::Stage::WaitForResponse || !m_rooms->CurrentRoom())
        return;
    m_timer = m_rooms->IsMaster() ? m_ownTimer : std::max(m_timer, m_ownTimer - farthestApart);
    if (m_rooms->IsMaster() && TimeToClose() <= 0)
        CloseRoom();
}

void MasterController::CountTime()
{
    const double now = Time().RealTime();
    if (m_stage != KV::Stage::WaitForResponse)
        m_ownTimer += float(now - m_countedAt);
    m_countedAt = now;
}

/// People enter before the room closes. So until shortly after that a copy may still learn how long it has been open.
void MasterController::ReadState(const ValueList& in)
{
    const float time = in.front().Or(m_timer);
    CountTime();   // the client may have hung
    m_ownTimer = std::max(m_ownTimer, std::min(time, float(m_mainData->TimeToCloseRoom()) + farthestApart));
    m_timer = std::min(m_ownTimer + farthestApart, time);
}

void MasterController::ShowRoomProperties() const
{
    int index = 0;
    for (const auto& [key, value] : m_room->Properties())
        KELGUI::Debug(Format("RP{0}", index++), Format("{0}: {1};", key, value));
}

void MasterController::SetStageNet(KV::Stage stage)
{
    TakeStage(stage);
    if (m_rooms->IsMaster())
        m_room->SetProperties({{RoomKey::Stage, int(m_stage)}});
}

/// A room never goes back to an earlier stage. In the first one its clock would stand still.
void MasterController::TakeStage(KV::Stage stage)
{
    if (stage <= m_stage || stage > KV::Stage::Battle)
        return;
    m_stage = stage;
    m_logger->Log("Set battle stage: {0}", stage);
}

/// Again if another master has opened it meanwhile: nobody starts a battle in an open room, or enters a running one.
void MasterController::CloseRoom()
{
    if (std::exchange(m_hasClosedRoom, true) && !m_room->IsOpen())
        return;
    m_logger->Log("Close Room! Players: {0}.", int(m_rooms->Players().size()));
    SetStage(KV::Stage::Battle);
    m_room->SetOpen(false);
    m_room->SetVisible(false);
    Dispatcher::Send(EventId::RoomClose, EventInfo_SimpleEvent(), EventTargetType::ToAll);
}

/// Runs on every client, since any of them may become master.
Routine MasterController::PublishTimeToClose()
{
    for (; TimeToClose() >= 1; co_await Seconds(1))
        if (m_rooms->IsMaster())
            m_room->SetProperties({{RoomKey::CloseTime, TimeToClose()}});
}

void MasterController::EnableControls(bool value)
{
    m_logger->Log("EnableControls: {0}", value);
    for (Axis axis : {Axis::Horizontal, Axis::Vertical})
        Event(Message::EnableAxis, {axis, value});
    for (ButtonKey button : {ButtonKey::Fire1, ButtonKey::CruiseControl, ButtonKey::Slot_1, ButtonKey::Slot_2,
             ButtonKey::Slot_3, ButtonKey::Slot_4, ButtonKey::Slot_5})
        Event(Message::EnableButton, {button, value});
}

void MasterController::OnBattleStart(EventId, const EventInfo&)
{
    m_hasClosedRoom = true;
    EnableControls(true);
}

void MasterController::OnNowImMaster(EventId id, const EventInfo& info)
{
    bool isHandOver = !info.As<EventInfo_B>().bool1;
    int previous = m_room->Properties().Get(RoomKey::PreviousMaster).Or(-1);
    if (isHandOver && !m_rooms->Player(previous))
        m_playersListController->RemovePlayer(previous);
    m_playersListController->OnMasterSwitched(id, info);
    if (Ref<IBotDispatcher> bots = *IBotDispatcher::Instance)
        bots->OnMasterSwitched(id, info);
}
}
