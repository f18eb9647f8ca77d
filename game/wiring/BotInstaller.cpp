#include "game/wiring/BotInstaller.h"

#include "engine/base/Creatable.h"

namespace KV::DI
{
ENGINE_CLASS(BotInstaller)
}
