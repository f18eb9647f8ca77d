#pragma once

#include "game/bots/ai/BotBehaviour.h"

namespace KV
{
// These three differ only in their weights assets.

class TargetBehaviour final : public BotBehaviour
{
public:
    TargetBehaviour(KV::BotAI& botAI, Collaborators others) : BotBehaviour(botAI, others, "Target") {}
};

class FighterBehaviour final : public BotBehaviour
{
public:
    FighterBehaviour(KV::BotAI& botAI, Collaborators others) : BotBehaviour(botAI, others, "Fighter") {}
};

class AgressorBehaviour final : public BotBehaviour
{
public:
    AgressorBehaviour(KV::BotAI& botAI, Collaborators others) : BotBehaviour(botAI, others, "Agressor") {}
};

/// A bot of the battle tutorial. Without a route it is the opponent, who stands still until he is hit and shoots back
/// from the third hit on. With a route it drives round those points and does nothing else.
class TutorialBehaviour final : public BotBehaviour
{
public:
    static constexpr int MAX_HIT_COUNT = 2;

    TutorialBehaviour(KV::BotAI& botAI, Collaborators others, std::vector<engine::Vec3> route)
        : BotBehaviour(botAI, others, "Tutorial"),
          m_route(std::move(route))
    {
    }

    void Begin() override;
    void Update() override;
    void OnBattleStart(EventId id, const EventInfo& info) override {}

protected:
    void UnitTakesDamage(int victimId, int attackerId) override;
    bool IsTimeToShoot() const override { return m_hitCount > MAX_HIT_COUNT && BotBehaviour::IsTimeToShoot(); }

private:
    std::vector<engine::Vec3> m_route;
    size_t m_pointsBegun = 0;
    int m_hitCount = 0;
};
}
