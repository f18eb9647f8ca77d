/*
 * Presents a player's career to the statistics windows. The creator fills a Data record and moves
 * it in, and the getters read from it or return constants. Only the friend flag can change
 * afterwards; fresh numbers need a new object.
 */
#pragma once

#include "engine/base/objects/Object.h"
#include "game/interfaces/ui/IUIStatistics.h"

namespace engine
{
class Sprite;
}

namespace KV
{
class Clamper;
class IUIStatItem;

/// A player's career as the game server has answered it.
class PersonalStatistics final : public engine::Object, public virtual IUIStatistics
{
public:
    using Items = std::vector<engine::Ref<IUIStatItem>>;
    // Every plain field has a default, so a creator may leave out what it doesn't know.
    struct Data
    {
        Items top;
        Items lines;
        bool me = false;
        int level = 1;
        bool isFriend = false;
        std::string name;
        int id = 0;
        bool isOnline = false;
        int score = 0;
        int clanID = 0;   // 0 or less: none
        // Empty unless the creator sets it, and Exp() then hands out the empty reference.
        engine::Ref<Clamper> expa;   // within the level
    };

    explicit PersonalStatistics(Data data) : m_data(std::move(data)) {}

    std::string Name() const override { return m_data.name; }
    engine::Ref<engine::Sprite> Sprite() const override { return {}; }   // players have no portraits
    int Rating() const override { return Chevron(); }
    int Rank() const override { return m_data.level; }
    int Time() const override { return 186; }   // no window shows it
    engine::Ref<Clamper> Exp() const override { return m_data.expa; }
    std::string RankStr() const override { return "Rank_Name"; }
    const Items& StatisticItemsTop() const override { return m_data.top; }
    const Items& StatisticItemsLines() const override { return m_data.lines; }
    // Levels above the last chevron share it: level 20 gives 20, level 40 gives 35. Rank() still
    // returns the uncapped level, so use that one where the real level matters.
    int Chevron() const override { return std::min(m_data.level, highestChevron); }
    bool Me() const override { return m_data.me; }
    bool IsOnline() const override { return m_data.isOnline; }
    bool IsFriend() const override { return m_data.isFriend; }
    void SetIsFriend(bool isFriend) override { m_data.isFriend = isFriend; }
    int ID() const override { return m_data.id; }
    bool HasClan() const override { return m_data.clanID > 0; }

    static constexpr int highestChevron = 35;

private:
    Data m_data;
};
}
