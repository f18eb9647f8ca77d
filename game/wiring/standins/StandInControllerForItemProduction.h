/*
 * Keeps no production data: SetProductionData drops its argument, and ProductionData goes on
 * answering an empty Ref.
 */
#pragma once

#include "game/interfaces/economy/IControllerForItemProduction.h"
#include "game/wiring/standins/StandIn.h"

namespace KV
{
class StandInControllerForItemProduction final : public StandIn<IControllerForItemProduction>
{
public:
    engine::Ref<KV::ProductData> ProductionData() const override { return {}; }
    void SetProductionData(engine::Ref<KV::ProductData> data) override {}
};
}
