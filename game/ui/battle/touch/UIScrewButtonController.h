#pragma once

#include "engine/scene/Component.h"

namespace KV
{
/// Marks a round touch button in a template. It has no behaviour.
class UIScrewButtonController final : public engine::Component
{
};
}
