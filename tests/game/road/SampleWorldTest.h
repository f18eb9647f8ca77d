#pragma once

#include "game/interfaces/data/DataKey.h"
#include "tests/game/road/GarageRoadTest.h"
#include "tests/server/TestClient.h"

/// A server on which other people have played. Everything comes about through real requests.
class SampleWorldTest : public GarageRoadTest
{
protected:
    static constexpr const char* LongName = "WWWWWWWWWWWWWWWWWWWW";
    static constexpr const char* CyrillicName = "Железный Дровосек";
    static constexpr const char* MarkupName = "<b>Bold</b>";
    static constexpr size_t Moderator = 4;   // among the others
    static std::string LongestLine() { return std::string(200, 'W'); }

    /// Thirty players who have fought last week and this week; others[0] leads, and each scores less than the one
    /// before. Five clans: the first has members of all ranks, an open request, an invitation and gifts in its
    /// coffers. Chat of two days in the common room and in that clan's.
    void FillWorld();
    /// The players report one battle each, all at the same time. The first has so many kills, each further one less.
    void Fight(std::span<TestClient> players, int kills);

    using RoadTest::Me;   // not the player's car

    static std::string IdOf(TestClient& player);
    /// Fails the test unless the server accepts the request.
    static void Request(TestClient& player, KV::DataKey key, TestClient::Fields fields);
    static void Say(TestClient& player, const std::string& text, const std::string& room = "country");
    /// As the server's operator does it, in the database. A running game learns of it at its next start.
    void MakeModerator(TestClient& player);

    std::vector<TestClient> others;

private:
    void FoundClans();
    void GiveToFirstClan();
    void FillChat();
};
