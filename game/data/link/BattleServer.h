/*
 * Holds what the client knows of the current battle between its start and its end. StartBattle and
 * EndBattle each give their outcome as a bool to a callback, the first as a plain call and the
 * second as a routine that has to be run. The report, the options, the map options and the bot
 * names are shared state, and the getters hand out the last three. Bus messages come in through
 * Reaction.
 */
#pragma once

#include "engine/base/objects/Injected.h"
#include "game/core/bus/SenderBase.h"
#include "game/interfaces/data/link/IBattleServer.h"

namespace engine
{
class Json;
class RoomClient;
}

namespace KV
{
class EventInfo;
class IAdvertisingController;
class IAwards;
class IBattleEventQueue;
class IDevelopmentData;
class ILogger;
class IMainData;
class IProfile;
// Declared without its values, so the underlying type has to be given, and it must match the one
// in the full definition.
enum class EventId : int;
namespace NET::Master
{
class MasterChooserByScore;
}
}

namespace Http
{
class BattleReport;
class Response;

/// The state of the options in the answer to a battle's start.
struct BattleOptions
{
    bool loaded = false;
};

/// Registers a battle with the game server, and reports its end.
class BattleServer final : public KV::NodeSenderBase, public virtual KV::IBattleServer
{
public:
    void StepCreate() override;
    void StepStart() override;
    void StepDestroy() override;
    void Reaction(KV::Message message, engine::Params& parameters) override;

    int BattleID() const override;
    void SetBattleID(int id) override;
    std::string RoomName() const override;
    // The reference points into this node: it shows later changes and ends with the node.
    const BattleOptions& Options() const { return m_options; }
    engine::Ref<KV::MapOptions> MapOptions() const override { return m_mapOptions; }
    engine::Ref<KV::BotNames> BotNames() const override { return m_botNames; }

    void StartBattle(engine::Ref<engine::Room> room, engine::Ref<KV::VehicleUpgrades> vehicleUpgrades,
        engine::Ref<KV::Settings> vehicleParameters, bool isCreateRoom, bool roomWasFulled,
        std::function<void(bool)> result) override;
    // The cause and the callback are taken by value because a coroutine copies such parameters
    // into its frame, while a referenced argument could be gone after the first wait.
    engine::Routine EndBattle(std::string disconnectCause, std::function<void(bool)> finished) override;

private:
    void OnMainTankAppeared(KV::EventId id, const KV::EventInfo& info);
    void BeginReport(const engine::Ref<engine::Room>& room);
    engine::Json StartData(const engine::Room& room, bool isCreateRoom, bool roomWasFulled) const;
    void TakeStart(BattleReport& report, const Response& answer);
    void TellQueueOfMaster();

    engine::Ref<BattleReport> m_report;   // of the current battle
    BattleOptions m_options;
    engine::Ref<KV::MapOptions> m_mapOptions;
    engine::Ref<KV::BotNames> m_botNames;

    engine::Injected<KV::IProfile> m_profile;
    engine::Injected<KV::IBattleEventQueue> m_battleEventQueue;
    engine::Injected<KV::IMainData> m_mainData;
    engine::Injected<KV::IAwards> m_awards;
    engine::Injected<KV::IAdvertisingController> m_advertisingController;
    engine::Injected<KV::IDevelopmentData> m_developmentData;
    engine::Injected<KV::NET::Master::MasterChooserByScore> m_masterChooser;
    engine::Injected<engine::RoomClient> m_rooms;
    engine::Injected<KV::ILogger> m_log{"http"};
};
}
