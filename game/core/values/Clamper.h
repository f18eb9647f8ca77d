#pragma once

#include "engine/base/maths/Math.h"
#include "engine/base/objects/Object.h"
#include "engine/base/text/Json.h"

#include <string>

namespace engine
{
class FieldSource;
}

namespace KV
{
/// A number with a minimum and a maximum. It is clamped only by operations that say so, so the current value may lie
/// outside. It is shared by reference; a copy is independent.
class Clamper final : public engine::Object
{
public:
    Clamper() = default;
    explicit Clamper(float value) : Clamper(0, value, value) {}
    Clamper(float current, float max) : Clamper(0, current, max) {}
    Clamper(float min, float current, float max) : m_min(min), m_current(current), m_max(max) {}
    /// Reads { "min", "current", "max" }; each is -1 when it is missing or no number.
    explicit Clamper(const engine::Json& dictionary);
    Clamper(const Clamper& other) : Clamper(other.m_min, other.m_current, other.m_max) {}
    Clamper& operator=(const Clamper& other) { return Set(other), *this; }

    float Min() const { return m_min; }
    float Current() const { return m_current; }
    float Max() const { return m_max; }
    void SetMin(float min) { m_min = min; }
    void SetCurrent(float current) { m_current = current; }
    void SetMax(float max) { m_max = max; }

    float Percent() const;   // 0..1 while the current number is within its range; 0 for an empty range
    bool Minimum() const { return m_current <= m_min; }
    bool Peaked() const { return m_current >= m_max; }
    bool IsZero() const;
    engine::Vec3 Vector3() const { return {m_min, m_current, m_max}; }
    engine::Vec2 Vector2() const { return {m_current, m_max}; }
    int Whole() const { return engine::Cut(m_current); }

    void Set(const Clamper& other);
    void Set(float min, float current, float max);
    void Set(float value, bool expand);   // `expand` widens the range to hold the value
    void Refresh() { m_current = m_max; }
    void Reset() { m_current = m_min; }
    void Randomize() { m_current = RandomValue(); }
    void Clamp();   // when min > max the result is min
    void Plus(float value) { *this += value; }
    /// Adds a random fraction of the maximum, drawn from the range of `share`.
    void AdditionByPercent(const Clamper& share);
    void Summ(const Clamper& other);   // this one and the next three work on all three numbers and don't clamp
    Clamper& Subtract(const Clamper& other);
    Clamper& Multiply(float factor);
    Clamper& Multiply(const Clamper& other);
    void ToInt();   // rounds all three numbers up

    float RandomValue() const;
    float GetByPercent(float share) const { return m_min + (m_max - m_min) * share; }
    bool Content(float value) const { return m_min < value && value <= m_max; }

    // These combine all three numbers into a new Clamper, and clamp its current one.
    Clamper operator+(const Clamper& other) const;
    Clamper operator-(const Clamper& other) const;
    Clamper operator*(const Clamper& other) const;
    // These change the current number and clamp it.
    Clamper& operator+=(float value);
    Clamper& operator-=(float value);
    Clamper& operator*=(float value);
    Clamper& operator/=(float value);

    std::string ToString() const;

private:
    float m_min = 0;
    float m_current = 0;
    float m_max = 0;
};

/// In content a Clamper is [min, current, max], or one number n for [0, n, n].
void ReadField(const engine::FieldSource& from, Clamper& to);
engine::Json WriteField(const Clamper& value);
}
