/*
 * Add and both operators end in Set, which clamps, so += compares before and after: at 95 of 100,
 * adding 10 stores 100 but reports 10.
 */
#include "game/ui/framework/core/KELMeasure.h"

#include "engine/base/maths/Math.h"
#include "game/interfaces/ui/KELTools.h"

namespace KV
{
KELMeasure& KELMeasure::Set(float value)
{
    current = engine::Limit(value, minimum, maximum);
    return *this;
}

KELMeasure& KELMeasure::operator+=(int difference)
{
    const float before = current;
    Add(float(difference));
    if (current != before)
        OnChanged(difference);
    return *this;
}

float KELMeasure::Rand() const { return minimum + KELTools::GetRandomF(maximum - minimum); }
}
