/*
 * Finds and makes no rooms: the rules and the previous room's name are dropped, and no room can be
 * joined.
 */
#include "engine/base/Creatable.h"
#include "game/interfaces/multiplayer/IMatchMaker.h"
#include "game/wiring/standins/StandIn.h"

namespace KV
{
class StandInMatchMaker final : public StandIn<IMatchMaker>
{
public:
    std::string PreviousRoom() const override { return {}; }
    void SetPreviousRoom(std::string name) override {}
    void SetMatchmakerRules(const engine::Json& rules) override {}
    // createIfNeeded is ignored, so the name is empty even when a new room was asked for.
    std::string SelectRoom(int mapId, bool createIfNeeded, int group) override { return {}; }
    bool CreateRoom(int mapId, int selectedGroup) override { return {}; }
    bool CanJoin(const std::string& roomName) const override { return {}; }
};

ENGINE_CLASS(StandInMatchMaker)
}
