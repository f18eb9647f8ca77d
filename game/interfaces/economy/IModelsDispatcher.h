#pragma once

#include "engine/base/objects/Object.h"
#include "game/core/bus/ISender.h"
#include "game/core/bus/ISubscriber.h"

namespace KV
{
class IModel;
enum class ViewType : int;

/// Shows one vehicle model at a time in the hangar.
class IModelsDispatcher : public virtual ISender, public virtual ISubscriber
{
public:
    virtual int SelectedUnit() const = 0;
    virtual engine::Ref<IModel> SelectedModel() const = 0;   // none until the first one has loaded
    virtual int GetSelectedUnit(ViewType view) const = 0;   // -1 for none
};
}
