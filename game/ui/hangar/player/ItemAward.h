#pragma once

#include "game/ui/framework/core/VNController.h"

namespace KV
{
/// The card of an award. Whoever makes it fills its widgets.
class ItemAward final : public VNController
{
};
}
