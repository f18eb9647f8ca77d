#pragma once

#include "engine/base/Value.h"

namespace engine
{
class Json;
}

namespace KV
{
/// A parameter list wrapped as one value, so that a message can carry several. A line of a consumables request holds
/// the consumable id, the slot id and the count.
class UniversalParams final : public engine::Object
{
public:
    explicit UniversalParams(engine::Params values) : parameters(std::move(values)) {}

    engine::Params parameters;

    template<class T> auto Get(int index = 0) const { return engine::PickByValue<T>(parameters, index); }
    /// Replaces the index-th parameter that is a T. Returns false when there is none.
    template<class T> bool Set(int index, T value) { return engine::Replace(parameters, std::move(value), index); }
    engine::Json ToConsumableJson() const;
};
}
