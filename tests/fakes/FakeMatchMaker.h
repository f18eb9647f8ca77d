/*
 * Sends the player to the room that the test has named, and keeps the previous room and the rules
 * it was given for the test to look at. Avoided rooms are not remembered.
 */
#pragma once

#include "engine/base/text/Json.h"
#include "game/interfaces/multiplayer/IMatchMaker.h"
#include "tests/fakes/FakeService.h"

namespace KV
{
/// Finds the room that the test names.
class FakeMatchMaker final : public FakeService<IMatchMaker>
{
public:
    std::string previousRoom;
    std::string room;
    engine::Json rules;

    std::string PreviousRoom() const override { return previousRoom; }
    void SetPreviousRoom(std::string name) override { previousRoom = std::move(name); }
    void AvoidRoom(std::string) override {}
    bool HasAvoidedRooms() const override { return false; }
    void OnBattleBegun() override {}
    void SetMatchmakerRules(const engine::Json& list) override { rules = list; }
    // The map, the group and the wish to create a room don't affect the choice.
    std::string SelectRoom(int mapId, bool createIfNeeded, int group) override { return room; }
    bool CreateRoom(int mapId, int selectedGroup) override { return false; }
    // Only an exact match counts: with room set to "A", "A" can be joined and "B" can't.
    bool CanJoin(const std::string& roomName) const override { return roomName == room; }
    bool IsOneTooManyOfHisClan() const override { return false; }
    bool FightsWithoutHisClan() const override { return false; }
};
}
