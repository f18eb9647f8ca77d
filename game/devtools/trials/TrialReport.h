#pragma once

#include "game/devtools/trials/BattleFigures.h"

namespace KV::Trials
{
/// Sums up the figures of many battles on one map and judges them.
class TrialReport
{
public:
    struct Row
    {
        std::string figure;
        std::string value;
        std::string threshold;   // empty for a figure that is only shown
        bool holds = true;
    };

    enum class Kind
    {
        Team,
        Deathmatch,   // sides, bases and states are not judged
        Casual,   // team, with a driver who holds his fire half of the time
        Newcomer,   // a player's first battle, in which bots have one life
        Duel,   // aggressors against targets; the aggressors are the team whose number is the seed's lowest bit
    };

    TrialReport(std::vector<BattleFigures> battles, Kind kind);

    const std::vector<Row>& Rows() const { return m_rows; }
    bool Holds() const { return std::ranges::all_of(m_rows, &Row::holds); }
    std::string Table() const;

private:
    void AddSoundness(Kind kind);
    void AddPlayer(Kind kind);
    void AddDriving();
    void AddFighting();
    void AddVariety(Kind kind);
    void AddSpeed();

    /// The row holds when the value lies within the bounds.
    void Add(std::string figure, double value, const std::string& unit, std::optional<double> least = {},
        std::optional<double> most = {});
    template<class Figure> double Sum(Figure figure) const;
    template<class Figure> double Mean(Figure figure) const
    {
        return Sum(figure) / double(std::max<size_t>(m_battles.size(), 1));
    }
    template<class Figure> double Largest(Figure figure) const;

    std::vector<BattleFigures> m_battles;   // those that ended
    std::vector<Row> m_rows;
};
}
