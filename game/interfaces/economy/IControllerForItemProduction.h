#pragma once

#include "engine/base/objects/Object.h"
#include "game/core/bus/ISender.h"
#include "game/core/bus/ISubscriber.h"

namespace KV
{
class ProductData;

/// The productions of the global map.
class IControllerForItemProduction : public virtual ISender, public virtual ISubscriber
{
public:
    virtual engine::Ref<KV::ProductData> ProductionData() const = 0;   // none before the tutorials are done
    virtual void SetProductionData(engine::Ref<KV::ProductData> data) = 0;
};
}
