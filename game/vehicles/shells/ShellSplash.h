#pragma once

#include "game/vehicles/shells/Shell.h"

namespace KV
{
/// A shell that also damages the enemies around its impact. At the end of its range it bursts in the air.
class ShellSplash final : public Shell
{
private:
    bool ShellHit(const engine::Hit& hit) override;
    void RangeReached() override;
    void SplashDamage(IUnitBehaviour& performer, const engine::Ref<IUnitBehaviour>& directVictim);
};
}
