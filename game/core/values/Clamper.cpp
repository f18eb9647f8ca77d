/*
 * Arithmetic, clamping and the content format for a number that is kept with its bounds.
 * Operations on all three numbers store their results through the three-number Set(), which
 * doesn't clamp, so a caller who needs the current number in range calls Clamp() afterwards. The
 * binary operators clamp the new object they return, and the compound ones change the current
 * number and end in Clamp().
 */
#include "game/core/values/Clamper.h"

#include "engine/base/maths/Random.h"
#include "engine/base/text/Text.h"
#include "engine/resources/Fields.h"
#include "game/core/json/Extract.h"
#include "game/core/text/TextTools.h"

using namespace engine;

namespace KV
{
// An empty dictionary gives -1 for all three: Percent() is then 0, but IsZero() is false.
Clamper::Clamper(const Json& dictionary)
    : Clamper(ExtractOrDefault(dictionary, "min", -1.f), ExtractOrDefault(dictionary, "current", -1.f),
          ExtractOrDefault(dictionary, "max", -1.f))
{
}

// The comparison also prevents a division by zero and covers reversed bounds. For 15 in the range
// 10 to 30 the result is 0.25.
float Clamper::Percent() const { return m_min < m_max ? (m_current - m_min) / (m_max - m_min) : 0; }

bool Clamper::IsZero() const
{
    auto isZero = [](float x) { return std::abs(x) < 1e-6f; };
    return isZero(m_min) && isZero(m_current) && isZero(m_max);
}

void Clamper::Set(const Clamper& other) { Set(other.m_min, other.m_current, other.m_max); }

void Clamper::Set(float min, float current, float max)
{
    m_min = min;
    m_current = current;
    m_max = max;
}

void Clamper::Set(float value, bool expand)
{
    // In the range 0 to 10, a value of 12 raises the maximum to 12 with `expand`; without it the
    // current number becomes 10.
    if (expand && value > m_max)
        m_max = value;
    else if (expand && value < m_min)
        m_min = value;
    m_current = Limit(value, m_min, m_max);
}

void Clamper::Clamp()
{
    // The minimum is tested last, which is why it wins over a smaller maximum: with min 5, max 3
    // and current 4, the number goes to 3 and then to 5.
    if (m_current >= m_max)
        m_current = m_max;
    if (m_current <= m_min)
        m_current = m_min;
}

void Clamper::AdditionByPercent(const Clamper& share)
{
    // The share is a fraction of the maximum, not of the current number: a draw of 0.2 with a
    // maximum of 50 adds 10. A negative draw lowers the number, hence the test against the minimum
    // below.
    m_current = std::min(m_max, m_current + share.RandomValue() * m_max);
    if (m_min >= m_current)
        m_current = m_min;
}

void Clamper::Summ(const Clamper& other) { Set(m_min + other.m_min, m_current + other.m_current, m_max + other.m_max); }

Clamper& Clamper::Subtract(const Clamper& other)
{
    Set(m_min - other.m_min, m_current - other.m_current, m_max - other.m_max);
    return *this;
}

Clamper& Clamper::Multiply(float factor)
{
    // A negative factor reverses the bounds: 1 to 3 times -1 gives a minimum of -1 and a maximum
    // of -3, for which Percent() returns 0.
    Set(m_min * factor, m_current * factor, m_max * factor);
    return *this;
}

Clamper& Clamper::Multiply(const Clamper& other)
{
    Set(m_min * other.m_min, m_current * other.m_current, m_max * other.m_max);
    return *this;
}

void Clamper::ToInt() { Set(std::ceil(m_min), std::ceil(m_current), std::ceil(m_max)); }

float Clamper::RandomValue() const { return Random::Global().Range(m_min, m_max); }

namespace
{
Clamper Clamped(Clamper value)
{
    value.Clamp();
    return value;
}
}

Clamper Clamper::operator+(const Clamper& o) const
{
    // Clamps to the new bounds, not to those of either operand: (0, 5, 10) + (0, 8, 2) has the sum
    // 13, which is cut to 12.
    return Clamped({m_min + o.m_min, m_current + o.m_current, m_max + o.m_max});
}
Clamper Clamper::operator-(const Clamper& o) const
{
    return Clamped({m_min - o.m_min, m_current - o.m_current, m_max - o.m_max});
}
Clamper Clamper::operator*(const Clamper& o) const
{
    return Clamped({m_min * o.m_min, m_current * o.m_current, m_max * o.m_max});
}

Clamper& Clamper::operator+=(float value)
{
    m_current += value;
    Clamp();
    return *this;
}

Clamper& Clamper::operator-=(float value) { return *this += -value; }

Clamper& Clamper::operator*=(float value)
{
    m_current *= value;
    Clamp();
    return *this;
}

Clamper& Clamper::operator/=(float value)
{
    // Division by 0 gives the bound that an infinite quotient would be clamped to.
    m_current = value == 0 ? (m_current > 0 ? m_max : m_min) : m_current / value;
    Clamp();
    return *this;
}

std::string Clamper::ToString() const
{
    auto text = [](float x) { return ToText(Round(x, 4)); };
    return "(" + text(m_min) + ", " + text(m_current) + ", " + text(m_max) + ")";
}

void ReadField(const FieldSource& from, Clamper& to)
{
    Vec3 numbers;
    if (from.json.IsNumber())
        numbers = {0, float(from.json.Number()), float(from.json.Number())};
    else if (from.json.IsList() && from.json.Count() == 3)
        ReadField(from, numbers);
    else
        return from.Refuse("a number, or a list of minimum, current and maximum is expected");
    // A refused value has returned before this, so `to` keeps its old numbers. Accepted ones
    // aren't clamped: [0, 12, 10] keeps 12.
    to.Set(numbers.x, numbers.y, numbers.z);
}

// Uses the list form even for what was read from a single number: 5 is written as [0, 5, 5].
Json WriteField(const Clamper& value) { return engine::WriteField(value.Vector3()); }
}
