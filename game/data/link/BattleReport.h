#pragma once

#include "engine/base/objects/Injected.h"
#include "engine/base/text/Json.h"
#include "engine/net/WebCall.h"
#include "engine/scene/Routine.h"
#include "game/data/link/BattleResult.h"
#include "game/interfaces/battle/BattleResult.h"

namespace engine
{
class Room;
}

namespace KV
{
class IAdvertisingController;
class IAwards;
class IBattleController;
class IBattleEventQueue;
class IBattleStatistics;
class ILogger;
}

namespace Http
{
class EndReports;

/// Reports one battle to the game server. It outlives the battle's scene, so the final report arrives even when the
/// player is already on the way to the hangar.
class BattleReport final : public engine::Object
{
public:
    explicit BattleReport(engine::Ref<engine::Room> room) : m_room(std::move(room)) {}

    int battleId = -1;   // -1 until the server has registered the battle
    KV::BattleResult battleResult = KV::BattleResult::None;
    bool isCaptured = false;
    const engine::Ref<BattleResult> result = engine::New<BattleResult>();   // filled from the answer to the end report

    std::string RoomName() const;
    /// The fields that all battle reports share, timed at this moment.
    engine::WebFields Fields(const engine::Json& data) const;
    /// Keeps a report as if the player had left now. It is sent by the game's next start, unless the real one replaces
    /// it: the game may be closed or crash in the battle.
    void KeepEarlyReport() const;
    /// Reports the battle's end, with up to four tries before the player goes on without an answer. Run it on a
    /// component that outlives the battle's scene.
    static engine::Routine End(
        engine::Ref<BattleReport> report, std::string disconnectCause, std::shared_ptr<bool> isReported);

private:
    engine::Json EndData(KV::BattleResult outcome, const std::string& disconnectCause, engine::Json events) const;

    engine::Ref<engine::Room> m_room;
    bool m_hasEnded = false;

    engine::Injected<KV::IBattleController> m_battleController;
    engine::Injected<KV::IBattleEventQueue> m_eventQueue;
    engine::Injected<KV::IBattleStatistics> m_battleStatistics;
    engine::Injected<KV::IAwards> m_awards;
    engine::Injected<KV::IAdvertisingController> m_advertisingController;
    engine::Injected<EndReports> m_endReports;
    engine::Injected<KV::ILogger> m_log{"http"};
};
}
