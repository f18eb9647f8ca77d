#pragma once

#include "game/interfaces/vehicles/ShellType.h"

#include <string>

namespace KV
{
class Settings;
enum class ShellNames : int;

/// What a weapon fires.
struct GunShellInfo
{
    using ShellType = KV::ShellType;

    ShellType type = ShellType::Usual;
    std::string shellTemplateName;   // in the bundle "shells"
    float shellRadius = 0;
    std::string itemName;
    bool continuousFire = false;
    float speed = 0;   // units per second
    bool isPrimary = false;
    float maxDistance = 0;
    float spread = 0;   // width of a fan, in degrees
    float spending = 1;   // shells for each pull of the trigger
    float splashRange = 0;
    float splashDamageRange = 0;   // share of the shell's damage

    static GunShellInfo GetShellInfoFromSettings(const Settings& settings, ShellNames shellName);
    static GunShellInfo GetShellInfoForType(ShellType type);
    static GunShellInfo UsualShell() { return GetShellInfoForType(ShellType::Usual); }

    std::string ToString() const;
};
}
