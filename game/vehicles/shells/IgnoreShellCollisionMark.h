#pragma once

#include "engine/scene/Component.h"

namespace KV
{
/// Shells fly through the colliders of an object that carries this mark.
class IgnoreShellCollisionMark final : public engine::Component
{
};
}
