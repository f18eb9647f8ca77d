#pragma once

#include "engine/base/Action.h"

namespace KV::Signals
{
/// Raised when the game's content has arrived. The project's services hold the one that all share.
class BundlesLoadedSignal final : public engine::Object, public engine::Action<>
{
};
}
