#pragma once

namespace KV
{
/// IEEE 754 binary16. The mantissa is truncated, and values beyond the range become infinity.
uint16_t ToHalf(float value);
float FromHalf(uint16_t half);
}
