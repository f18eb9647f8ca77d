#pragma once

#include "game/ui/framework/core/VNController.h"

namespace KV
{
/// One statistic in the personal result. The panel that creates it fills its widgets.
class ItemBattleResult final : public VNController
{
};
}
