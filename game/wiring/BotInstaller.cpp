/*
 * Applies the engine's class macro to BotInstaller and defines nothing else.
 */
#include "game/wiring/BotInstaller.h"

#include "engine/base/objects/Creatable.h"

namespace KV::DI
{
ENGINE_CLASS(BotInstaller)
}
