#pragma once

#include "game/ui/framework/core/VNController.h"

namespace KV
{
/// Blocks all input while a service waits for the game server.
class WndLocker final : public VNController
{
public:
    void Init() override;
    void KELEventHandler(KELEvent event, KELParams& param) override;
};
}
