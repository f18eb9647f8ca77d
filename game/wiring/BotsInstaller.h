#pragma once

#include <vector>

namespace engine
{
class Binder;
}

namespace KV::DI
{
/// Binds what bots think and drive with, for battles and for the sandbox. The list holds consumables that every bot
/// gets, for trying them out.
void InstallBots(engine::Binder& bind, const std::vector<int>& giveBotsConsumables);
}
