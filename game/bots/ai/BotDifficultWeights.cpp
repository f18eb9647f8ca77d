/*
 * Loads the weights of one kind of bot from the content and ties each member to its name in the
 * asset.
 */
#include "game/bots/ai/BotDifficultWeights.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/resources/Resources.h"

namespace KV
{
ENGINE_CLASS(BotDifficultWeights)

engine::Ref<BotDifficultWeights> BotDifficultWeights::Load(const std::string& kind)
{
    // The kind completes the asset path, so "Fighter" loads "BattleContext/BotDifficult/Fighter".
    return engine::Resources::Load<BotDifficultWeights>("BattleContext/BotDifficult/" + kind);
}

void BotDifficultWeights::Fields(engine::FieldList& fields)
{
    Asset::Fields(fields);
    // The strings are the link to the stored assets: a member can be renamed freely, but a changed
    // string no longer matches the content.
    fields("_healthPercentageForAttack", HealthPercentageForAttack);
    fields("_allyBaseProgressReaction", AllyBaseProgressReaction);
    fields("_targetLeaveDistance", TargetLeaveDistance);
    fields("_bonusReactionDistance", BonusReactionDistance);
    fields("_enemyChaseDistance", EnemyChaseDistance);
    fields("_newAimTargetFocusDistance", NewAimTargetFocusDistance);
    fields("_incomingDamageReactionProbability", IncomingDamageReactionProbability);
    fields("_bonusReactionProbability", BonusReactionProbability);
    fields("_newTargetChaseProbability", NewTargetChaseProbability);
    fields("_newAimTargetFocusProbability", NewAimTargetFocusProbability);
    fields("_allyBaseAttackReactionProbability", AllyBaseAttackReactionProbability);
    fields("_damageShare", DamageShare)("_unusedConsumables", UnusedConsumables);
    // These four are periods, so a larger number makes a check rarer: 0.4 gives about 2.5 checks a
    // second.
    fields("_targetLostCheckFrequency", TargetLostCheckFrequency);
    fields("_newAimTargetCheckFrequency", NewAimTargetCheckFrequency);
    fields("_newEnemyChasingCheckFrequency", NewEnemyChasingCheckFrequency);
    fields("_bonusFindCheckFrequency", BonusFindCheckFrequency);
}
}
