#pragma once

#include "engine/base/objects/Object.h"
#include "game/devtools/trials/BattleFigures.h"
#include "game/interfaces/bots/BotBehaviours.h"

namespace engine
{
class Services;
}

namespace KV::Trials
{
/// Replaces the scene's AI factory and path calculator with ones that do the same and are measured.
class MeasuredBots final : public engine::Object
{
public:
    /// The kind that the bots of each team get, whatever kind they were created with.
    using KindsByTeam = std::optional<std::array<BotBehaviours, 2>>;

    MeasuredBots(BattleFigures& figures, KindsByTeam kinds) : Figures(figures), Kinds(kinds) {}

    /// Before the first bot's car is made.
    void Install(engine::Services& services);

    BattleFigures& Figures;
    const KindsByTeam Kinds;
};
}
