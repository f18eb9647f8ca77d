#pragma once

#include "engine/resources/Asset.h"

namespace KV
{
/// The temper of one kind of bot. Distances are in metres, probabilities 0 to 1, frequencies are periods in seconds.
class BotDifficultWeights final : public engine::Asset
{
public:
    /// None for a kind that the content doesn't describe.
    static engine::Ref<BotDifficultWeights> Load(const std::string& kind);

    void Fields(engine::FieldList& fields) override;

    float HealthPercentageForAttack = 0.6f;   // below this share it chases nobody and flees from attackers
    float AllyBaseProgressReaction = 0.6f;   // it defends its base from this progress down
    float TargetLeaveDistance = 200;   // an attack or a retreat ends when the enemy is farther away
    float BonusReactionDistance = 50;
    float EnemyChaseDistance = 80;
    float NewAimTargetFocusDistance = 35;

    float IncomingDamageReactionProbability = 0.5f;
    float BonusReactionProbability = 0.5f;
    float NewTargetChaseProbability = 0.5f;
    float NewAimTargetFocusProbability = 0.5f;
    float AllyBaseAttackReactionProbability = 0.5f;

    float DamageShare = 1;   // of the damage that its car does in other hands
    std::vector<int> UnusedConsumables;   // ids of items that it has but leaves alone

    float TargetLostCheckFrequency = 1;
    float NewAimTargetCheckFrequency = 0.5f;
    float NewEnemyChasingCheckFrequency = 0.5f;
    float BonusFindCheckFrequency = 0.4f;
};
}
