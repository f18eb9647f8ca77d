/*
 * Fires a salvo by calling MakeShot once for each barrel, so every shell has its own damage roll,
 * heat and unit of ammunition. The shells share one rotation and differ in where they start.
 */
#include "game/vehicles/weapons/WeaponMultishot.h"

#include "engine/base/Log.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace KV
{
WeaponMultishot::WeaponMultishot(IBattleController& battleController, IWeaponCarrier& vehicle, GunShellInfo shellInfo,
    std::vector<Ref<SceneObject>> shotPoints, Ref<SceneObject> shotPointsCenter)
    : Weapon(battleController, vehicle, std::move(shellInfo)),
      m_shotPoints(std::move(shotPoints)),
      m_shotPointsCenter(shotPointsCenter)
{
    if (m_shotPoints.empty())
        Log::Error("Не заданы точки (additionalShotPoints) для мультивыстрела!");
    else if (PrimaryShellInfo().spending > float(m_shotPoints.size()))
        Log::Error("Количество выстрелов в залпе больше, чем количество точек для выстрела");
}

void WeaponMultishot::Shoot(Trigger trigger)
{
    const Vec3 centre = trigger.position;
    // Bounded by both numbers: a spending of 4 with 2 points fires 2 shells, and without points
    // nothing is fired.
    const int count = std::min(int(m_shotPoints.size()), ShellsPerSalvo());
    for (int i = 0; i < count; ++i)
    {
        // Moves the trigger position by the barrel's offset from the centre. It starts from the
        // saved centre each time, or the offsets would add up.
        trigger.position = centre + m_shotPoints[i]->Position() - m_shotPointsCenter->Position();
        MakeShot(trigger, i == 0 ? Sound::Play : Sound::Skip);
    }
}
}
