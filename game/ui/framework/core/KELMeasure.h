#pragma once

#include "engine/base/Action.h"

namespace KV
{
/// A number within limits.
class KELMeasure final : public engine::Object
{
public:
    KELMeasure(float minimum, float maximum, float current, std::string id)
        : ID(std::move(id)),
          minimum(minimum),
          maximum(maximum),
          current(current)
    {
    }

    std::string ID;
    float minimum;
    float maximum;
    float current;
    engine::Action<int> OnChanged;   // what was asked for, which may be more than the change

    KELMeasure& Add(float value) { return Set(current + value); }
    KELMeasure& Set(float value);
    /// These two tell.
    KELMeasure& operator+=(int difference);
    KELMeasure& operator-=(int difference) { return *this += -difference; }

    float Percent() const { return maximum == 0 ? 0 : current / maximum; }
    float Percent100() const { return Percent() * 100; }
    float Rand() const;   // within the limits
};
}
