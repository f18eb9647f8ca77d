#pragma once

#include "engine/base/objects/Action.h"

namespace KV
{
/// A value that is clamped between a minimum and a maximum.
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
    engine::Action<int> OnChanged;   // receives the requested difference, before clamping

    KELMeasure& Add(float value) { return Set(current + value); }
    KELMeasure& Set(float value);
    /// Unlike Add and Set, the operators raise OnChanged when the value changes.
    KELMeasure& operator+=(int difference);
    KELMeasure& operator-=(int difference) { return *this += -difference; }

    float Percent() const { return maximum == 0 ? 0 : current / maximum; }
    float Percent100() const { return Percent() * 100; }
    float Rand() const;   // a random value between the limits
};
}
