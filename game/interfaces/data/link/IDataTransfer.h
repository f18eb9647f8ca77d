#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/base/Value.h"
#include "game/core/bus/ISender.h"

namespace KV
{
enum class DataKey : int;

/// The route of one request.
class IDataTransfer : public virtual ISender
{
public:
    virtual KV::DataKey DataKey() const = 0;
    /// The first two maps are sent as form fields. The third stays here and comes back with the answer.
    virtual void Send(const engine::OrderedMap<std::string, int>& intParameters,
        const engine::OrderedMap<std::string, std::string>& stringParameters,
        const engine::OrderedMap<std::string, engine::Value>& objectParameters) = 0;
};
}
