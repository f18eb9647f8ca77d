/*
 * Builds shell descriptions in two ways: from a vehicle's settings, or from fixed values for a
 * shell type.
 */
#include "game/interfaces/vehicles/GunShellInfo.h"

#include "engine/base/Format.h"
#include "game/core/values/Clamper.h"
#include "game/core/values/Setting.h"
#include "game/core/values/Settings.h"
#include "game/interfaces/fx/ShellNames.h"

using namespace engine;

namespace KV
{
GunShellInfo GunShellInfo::GetShellInfoFromSettings(const Settings& settings, ShellNames shellName)
{
    // Fields that aren't set below keep the values of the usual shell.
    GunShellInfo info = UsualShell();
    info.shellTemplateName = NameOf(shellName) + "Shell";
    // The setting's upper value is taken here and below, so no random roll enters the description.
    info.speed = settings[Setting::ShellSpeed]->Max();
    info.maxDistance = settings[Setting::AttackLength]->Max();
    info.spread = settings[Setting::Spread]->Max();
    info.spending = settings[Setting::Spending]->Max();
    info.splashRange = settings[Setting::RocketRangeOfDamage]->Max();
    info.splashDamageRange = settings[Setting::RocketRangeDamage]->Max();
    return info;
}

GunShellInfo GunShellInfo::GetShellInfoForType(ShellType type)
{
    // Shared by the secondary shells, which differ in stored type, template and item. Designated
    // initialisers must stay in the order of the struct's fields.
    auto secondary = [](ShellType stored, const char* templateName, const char* item) {
        return GunShellInfo{
            .type = stored, .shellTemplateName = templateName, .shellRadius = 0.4f, .itemName = item, .speed = 100};
    };
    switch (type)
    {
    case ShellType::IRCM:
        return secondary(ShellType::IRCM, "Shell_IRCM", "");
    case ShellType::Missile_SACLOS:
        // The stored type is Missile_Med, so later code can tell this missile from the medium one
        // by its template name but not by its type.
        return secondary(ShellType::Missile_Med, "Shell_SACLOSMissile", "missile");
    case ShellType::Missile_Med:
        return secondary(ShellType::Missile_Med, "Shell_Missile", "missile");
    // Types not listed above get the machine gun's values. The type field isn't set here and keeps
    // the struct's default, whatever was asked for.
    default:
        return {.shellTemplateName = "MachineShell",
            .shellRadius = 0.2f,
            .itemName = "",
            .continuousFire = true,
            .speed = 350,
            .isPrimary = true};
    }
}

std::string GunShellInfo::ToString() const
{
    return Format("GunShellInfo: type={0}, item={1}, template={2}, continuous={3}, radius={4}, speed={5}, primary={6}",
        type, itemName, shellTemplateName, continuousFire, shellRadius, speed, isPrimary);
}
}
