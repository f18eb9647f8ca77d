#pragma once

#include <array>
#include <functional>
#include <vector>

namespace KV
{
/// How far the player has come in the tutorials of the battle, the hangar and the clans.
struct TutorialProgress
{
    static constexpr int battle = 0;   // in the list of accomplished tutorials
    static constexpr int last = 2;   // the index once both the battle's and the hangar's are completed

    /// The stored profile has one number for both the battle's and the hangar's tutorial.
    void LoadIndex(int stored)
    {
        index = std::min(stored, last);
        isHangarCompleted = stored >= last;
    }
    void SetHangarCompleted(bool isCompleted)
    {
        isHangarCompleted = isCompleted;
        if (isCompleted)
            index = last;
    }
    bool IsBattleCompleted() const
    {
        return std::ranges::find(accomplished, battle) != accomplished.end() && index > 0;
    }
    bool IsClanCompleted() const { return std::ranges::all_of(clanSteps, std::identity()); }

    int index = 0;
    std::vector<int> accomplished;
    bool isHangarCompleted = false;
    std::array<bool, 5> clanSteps{};
};
}
