#pragma once

#include "engine/base/Global.h"
#include "game/core/tools/Interface.h"
#include "game/interfaces/clans/ClanSettings.h"

#include <string>

namespace KV
{
/// What the whole client knows of the game's options, and the game clock.
class GameData
{
public:
    /// The secret that client and game server share: from the settings file, never shown, logged or sent.
    static std::string AuthenticationKey();
    static std::string GetBundleId(); // the application's name for the game server
    static Interface CurInterface() { return Interface::Dustline; }

    /// Seconds since 1971-01-01 00:00 UTC by the game server's clock; until that is known, since the program's start.
    static double CurrentTimeStamp();

    static inline engine::Global<engine::Ref<ClanSettings>> clanSettings; // none before the options came

    /// The game can't go on: forgets the chosen server and tells the player, who can only quit.
    static void CriticalError(const std::string& text);
    static void QuitGame();
};
} // namespace KV
