#pragma once

#include "tests/game/road/RoadTest.h"
#include "tests/server/TestClient.h"

/// A server on which other people have played. Everything comes about through real requests.
class SampleWorldTest : public RoadTest
{
protected:
    static constexpr const char* LongName = "WWWWWWWWWWWWWWWWWWWW";
    static constexpr const char* CyrillicName = "Железный Дровосек";
    static constexpr const char* MarkupName = "<b>Bold</b>";

    /// Thirty players who have fought last week and this week; others[0] leads, and each scores less than the one
    /// before. Five clans: the first has members of all ranks, an open request and an invitation. Chat of two days.
    void FillWorld();
    /// The players report one battle each, all at the same time. The first has so many kills, each further one less.
    void Fight(std::span<TestClient> players, int kills);
    /// Speaks for the player at the keyboard, in the session that the running game has.
    TestClient Me() const;

    std::vector<TestClient> others;

private:
    void FoundClans();
};
