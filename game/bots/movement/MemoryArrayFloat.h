#pragma once

#include "game/interfaces/bots/IMemoryArray.h"

namespace KV
{
/// A ring of the last few samples with their running sum. It starts filled with zeros.
class MemoryArrayFloat final : public virtual IMemoryArray<float, float>
{
public:
    explicit MemoryArrayFloat(int arraySize) : m_elements(std::max(arraySize, 1)), m_oldest(m_elements.size() - 1) {}

    void AddNew(float value) override
    {
        m_summ += value - std::exchange(m_elements[m_oldest], value);
        m_oldest = (m_oldest + 1) % m_elements.size();
    }
    float GetSumm() const override { return m_summ; }
    float GetOldestElement() const override { return m_elements[m_oldest]; }
    float GetYoungestElement() const override { return m_oldest == 0 ? m_elements.back() : m_elements[m_oldest - 1]; }
    void Clear()
    {
        std::ranges::fill(m_elements, 0.f);
        m_summ = 0;
    }

private:
    std::vector<float> m_elements;
    size_t m_oldest;   // the next sample replaces it
    float m_summ = 0;
};
}
