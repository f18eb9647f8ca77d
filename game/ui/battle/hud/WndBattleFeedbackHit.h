#pragma once

#include "game/ui/framework/core/VNController.h"

namespace KV
{
/// Flashes the damage of each hit on the player's own vehicle.
class WndBattleFeedbackHit final : public VNController
{
public:
    void KELEventHandler(KELEvent event, KELParams& param) override;
};
}
