#pragma once

#include "game/core/bus/ISender.h"

namespace KV
{
/// Scenery that breaks. It may tell so with ObjectCrashed.
class ICrashableObject : public virtual ISender
{
};
}
