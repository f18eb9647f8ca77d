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
        Duel,   // aggressors against targets; the aggressors are the team whose number is the seed's lowest bit
        Career,   // a team battle of a player with a garage of his own, in which only his figures count
    };

    /// How the battles of a career should go for the player. Shares are in percent.
    struct Goals
    {
        std::optional<double> leastDriving;   // of the battle's time; else 50
        std::optional<double> leastWins, mostWins;
        std::optional<double> leastWrecks;   // by him, in a battle
        std::optional<double> mostWithoutWreck;   // the battles in which he wrecks nobody
    };

    TrialReport(std::vector<BattleFigures> battles, Kind kind, const Goals& goals = {});

    const std::vector<Row>& Rows() const { return m_rows; }
    bool Holds() const { return std::ranges::all_of(m_rows, &Row::holds); }
    std::string Table() const;

private:
    void AddSoundness();
    void AddPlayer(const Goals& goals);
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
