#pragma once

#include "game/devtools/substitutes/Substitute.h"
#include "game/interfaces/devtools/IConsole.h"

namespace KV
{
/// A console that hooks, writes and draws nothing.
class TDDRealtimeConsole final : public Substitute<IConsole>
{
};
}
