/*
 * Picks a tactic at random, weighted by chance, or none when the draw lies above the sum of the
 * chances.
 */
#include "game/bots/tactics/AttackTacticsChecker.h"

#include "engine/base/maths/Random.h"
#include "game/interfaces/bots/IAttackTactic.h"

using namespace engine;

namespace KV
{
Ref<IAttackTactic> AttackTacticsChecker::GetTactic()
{
    int drawn = Random::Global().Range(1, 100);
    int sum = 0;
    for (const Ref<IAttackTactic>& tactic : m_tactics)
    {
        // With chances 30 and 50, a draw of 30 takes the first, 31 the second and 81 none.
        sum += tactic->Chance();
        if (drawn <= sum)
            return tactic;
    }
    return {};
}
}
