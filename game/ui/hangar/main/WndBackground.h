#pragma once

#include "game/ui/framework/core/VNController.h"

namespace KV
{
/// The sheet behind the inner pages of the hangar. It clears where the player has to see his vehicle.
class WndBackground final : public VNController
{
public:
    void KELEventHandler(KELEvent event, KELParams& param) override;
    void Init() override;

private:
    struct Animation;
};
}
