/*
 * Keeps the production data that was set last and gives it back, with no production of its own;
 * until then the reference is empty.
 */
#pragma once

#include "game/interfaces/economy/IControllerForItemProduction.h"
#include "game/interfaces/economy/ProductData.h"
#include "tests/fakes/FakeService.h"

namespace KV
{
class FakeControllerForItemProduction final : public FakeService<IControllerForItemProduction>
{
public:
    engine::Ref<KV::ProductData> productionData;

    engine::Ref<KV::ProductData> ProductionData() const override { return productionData; }
    void SetProductionData(engine::Ref<KV::ProductData> data) override { productionData = data; }
};
}
