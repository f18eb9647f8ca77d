#pragma once

#include "game/vehicles/weapons/Weapon.h"

namespace KV
{
/// Fires one shell from each of several barrels.
class WeaponMultishot final : public Weapon
{
public:
    /// The position of a trigger refers to `shotPointsCenter`.
    WeaponMultishot(IBattleController& battleController, IWeaponCarrier& vehicle, GunShellInfo shellInfo,
        std::vector<engine::Ref<engine::SceneObject>> shotPoints, engine::Ref<engine::SceneObject> shotPointsCenter);

    void Shoot(Trigger trigger) override;

private:
    std::vector<engine::Ref<engine::SceneObject>> m_shotPoints;
    engine::Ref<engine::SceneObject> m_shotPointsCenter;
};
}
