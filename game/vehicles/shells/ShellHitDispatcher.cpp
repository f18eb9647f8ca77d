/*
 * Collects hits in a map shared by the whole client and sends them in batches. AccumulateDamage
 * adds each hit to the sum for its attacker, victim and shell type, and the timer that StepStart
 * sets empties the map through SyncShellHits. Hits by the player's own vehicle also go into the
 * battle statistics there.
 */
#include "game/vehicles/shells/ShellHitDispatcher.h"

#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/scene/SceneObject.h"
#include "game/core/values/Setting.h"
#include "game/core/values/Settings.h"
#include "game/interfaces/battle/IBattleController.h"
#include "game/interfaces/battle/statistics/IBattleStatistics.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/multiplayer/Dispatcher.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(ShellHitDispatcher)

void ShellHitDispatcher::AccumulateDamage(
    const IUnitBehaviour& victim, int attackerId, int damage, Vec3 position, ShellType shellType)
{
    ShellHitInfo& sum = (*m_shellHits)[{attackerId, victim.OwnerID(), shellType}];
    // A sum of 0 marks a new entry, so the hit points are noted before any damage is added.
    if (sum.Damage == 0)
        sum.CurrentHP = victim.Settings()[Setting::HP]->Vector3();
    ++sum.Shells;
    sum.Damage += damage;
    sum.LastHitPosition = position;
    (*HitDealt)(attackerId, shellType);
}

void ShellHitDispatcher::StepCreate()
{
    if (*m_instance)
    {
        // The first instance stays and the newcomer removes itself, so that only one timer sends
        // the shared sums.
        Log::Error("There is more than one ShellHitDispatcher on scene. Last found deleted.", this);
        return Destroy(*this);
    }
    m_instance = Ref(*this);
}

void ShellHitDispatcher::StepStart()
{
    CallEvery(0, GameData::options->shellHitSyncInterval, [this] { SyncShellHits(); });
}

void ShellHitDispatcher::SyncShellHits()
{
    // The map is swapped for an empty one first, so each sum is sent once and later hits start a
    // new batch.
    for (const auto& [key, sum] : std::exchange(*m_shellHits, {}))
    {
        Ref<IUnitBehaviour> victim = m_battleController->Units().Get(key.victimId);
        // The sum for a victim that has left the battle is dropped.
        if (!victim)
            continue;
        EventInfo_IIIIV hit(key.victimId, sum.Damage, key.attackerId, int(key.shellType), sum.LastHitPosition);
        EventTargetType owner = victim->IsBot() ? EventTargetType::ToMaster : EventTargetType::ToSpecific;
        Dispatcher::Send(EventId::ShellHit, hit, owner, key.victimId);

        Ref<IUnitBehaviour> attacker = m_battleController->Units().Get(key.attackerId);
        if (attacker && attacker->IsMine() && key.shellType == ShellType::Usual)
            CountOwnHits(*attacker, sum);
    }
}

/// For the player's accuracy, which compares salvos. The client that owns the victim can't count them for others.
void ShellHitDispatcher::CountOwnHits(const IUnitBehaviour& me, const ShellHitInfo& sum)
{
    // The lower bound of 1 prevents a division by zero. Parts of a salvo are rounded up: 5 shells
    // with a salvo of 4 give 1.25 and count as 2 hits.
    const float salvo = std::max(me.Settings()[Setting::Spending]->Max(), 1.f);
    m_battleStatistics->BattleStats()["Hits"] += Cut(std::ceil(float(sum.Shells) / salvo));
}
}
