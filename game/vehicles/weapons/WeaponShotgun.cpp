/*
 * Fires a salvo as a fan, each shell going through MakeShot with its own yaw.
 */
#include "game/vehicles/weapons/WeaponShotgun.h"

using namespace engine;

namespace KV
{
void WeaponShotgun::Shoot(Trigger trigger)
{
    const Rotation aim = trigger.rotation;
    const float spread = PrimaryShellInfo().spread;
    const int count = ShellsPerSalvo();
    for (int i = 0; i < count; ++i)
    {
        // A spread of 10 with 5 shells gives -5, -2.5, 0, 2.5 and 5 degrees, each applied to the
        // saved aim so that the turns don't add up.
        float yaw = Lerp(-spread / 2, spread / 2, Share(0, float(count - 1), float(i)));
        trigger.rotation = Rotation::About(Vec3::Up, yaw) * aim;
        MakeShot(trigger, i == 0 ? Sound::Play : Sound::Skip);
    }
}
}
