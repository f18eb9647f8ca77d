#pragma once

#include "game/ui/framework/core/VNController.h"

namespace KV
{
/// A sign of waiting: it plays its Custom1 animation as soon as it starts.
class WndBattleLoader final : public VNController
{
public:
    void OnStart() override;
};
}
