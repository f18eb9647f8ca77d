#pragma once

#include "engine/base/objects/Action.h"

namespace KV::Signals
{
/// Raised when the asset bundles are ready. It is bound as a project service.
class BundlesLoadedSignal final : public engine::Object, public engine::Action<>
{
};
}
