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

/// The opponent of the battle tutorial. It stands still until it is hit, and shoots back from the third hit on.
class TutorialBehaviour final : public BotBehaviour
{
public:
    static constexpr int MAX_HIT_COUNT = 2;

    TutorialBehaviour(KV::BotAI& botAI, Collaborators others) : BotBehaviour(botAI, others, "Tutorial") {}

    void Begin() override;
    void OnBattleStart(EventId id, const EventInfo& info) override {}

protected:
    void UnitTakesDamage(int victimId, int attackerId) override;
    bool IsTimeToShoot() const override { return m_hitCount > MAX_HIT_COUNT && BotBehaviour::IsTimeToShoot(); }

private:
    int m_hitCount = 0;
};
}
