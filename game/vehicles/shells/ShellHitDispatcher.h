#pragma once

#include "engine/base/Global.h"
#include "engine/base/maths/Math.h"
#include "engine/base/objects/Action.h"
#include "engine/base/objects/Injected.h"
#include "engine/scene/Component.h"
#include "game/interfaces/vehicles/ShellType.h"

#include <map>

namespace KV
{
class IBattleController;
class IBattleStatistics;
class IUnitBehaviour;

/// Sums up the damage that is dealt on this client and sends it, a few times a second, to the client that owns each
/// victim. Only that client changes the victim's hit points.
class ShellHitDispatcher final : public engine::Component
{
public:
    /// `position` is in the victim's local space.
    static void AccumulateDamage(
        const IUnitBehaviour& victim, int attackerId, int damage, engine::Vec3 position, ShellType shellType);

    /// Raised for each single hit, with the attacker's id. The messages only carry sums.
    static inline engine::Global<engine::Action<int, ShellType>> HitDealt;

    void StepCreate() override;
    void StepStart() override;

private:
    struct HitKey
    {
        int attackerId;
        int victimId;
        ShellType shellType;

        auto operator<=>(const HitKey&) const = default;
    };

    struct ShellHitInfo
    {
        int Damage = 0;
        int Shells = 0;
        engine::Vec3 LastHitPosition;
        engine::Vec3 CurrentHP;   // the victim's before the first hit; it is not sent
    };

    void SyncShellHits();
    void CountOwnHits(const IUnitBehaviour& me, const ShellHitInfo& sum);

    static inline engine::Global<std::map<HitKey, ShellHitInfo>> m_shellHits;
    static inline engine::Global<engine::Ref<ShellHitDispatcher>> m_instance;

    engine::Injected<IBattleController> m_battleController;
    engine::Injected<IBattleStatistics> m_battleStatistics;
};
}
