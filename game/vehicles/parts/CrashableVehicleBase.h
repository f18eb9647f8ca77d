#pragma once

#include "engine/scene/Component.h"

namespace KV
{
/// The base of the components that replace a killed vehicle by its wreck.
class CrashableVehicleBase : public engine::Component
{
};
}
