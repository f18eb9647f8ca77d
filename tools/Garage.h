#pragma once

#include "engine/base/text/Text.h"

#include <optional>
#include <string>
#include <vector>

namespace KV::Trials
{
/// The cars of a trial's player, and the battles that he has fought. In his first six, only one car has supplies.
struct Garage
{
    struct Car
    {
        std::string name;
        int gun = 0, armour = 0, tracks = 0;   // levels of the upgrades
    };

    std::vector<Car> cars;
    int battlesFought = 10;

    static constexpr int firstBattles = 6;
    bool IsOfNewcomer() const { return battlesFought < firstBattles; }

    /// Reads a list like "Kettle:333,Hayfork", with the levels of gun, armour and tracks.
    static std::optional<Garage> Parse(const std::string& text, int battlesFought = 10)
    {
        Garage garage{.battlesFought = battlesFought};
        for (const std::string& word : engine::Split(text, ","))
        {
            const size_t colon = word.find(':');
            const std::string levels = colon == std::string::npos ? "000" : word.substr(colon + 1);
            if (levels.size() != 3 || levels.find_first_not_of("01234") != std::string::npos)
                return std::nullopt;
            garage.cars.push_back({word.substr(0, colon), levels[0] - '0', levels[1] - '0', levels[2] - '0'});
        }
        return garage;
    }
};

/// What players own in the course of their career. The seeds go through a stage's garages in turn.
struct CareerStage
{
    std::string name;
    std::vector<Garage> garages;

    static const std::vector<CareerStage>& All()
    {
        constexpr const char* twoCars = "Tinhorn,Dustfinch";
        constexpr const char* threeCars = "Tinhorn,Dustfinch,Millstone";
        static const std::vector<CareerStage> stages{
            {"first", {*Garage::Parse("Tinhorn", 0)}},
            {"early",
                {*Garage::Parse(twoCars, 1), *Garage::Parse(twoCars, 2), *Garage::Parse(threeCars, 3),
                    *Garage::Parse(threeCars, 4), *Garage::Parse(threeCars, 5)}},
            {"day3", {*Garage::Parse("Millstone:333,Kettle:222,Twinfork:111,Grindstone:101", 20)}},
            {"day10", {*Garage::Parse("Kettle:333,Twinfork:323,Saltfox:222,Grindstone:222,Hayfork", 70)}},
            {"day30", {*Garage::Parse("Kettle:444,Twinfork:444,Saltfox:444,Grindstone:444,Hayfork:444", 200)}},
        };
        return stages;
    }
};
}
