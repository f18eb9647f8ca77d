#pragma once

#include <vector>

namespace AETools
{
/// A list of small numbers packed into one int with a fixed number of bits each. An entry with all bits set is empty,
/// so that number is lost on unpacking.
class ListInt
{
public:
    static constexpr int ClearValue = -1;   // the packed form of an empty list

    explicit ListInt(int size, int packed = ClearValue) { Deserialize(size, packed); }

    void Deserialize(int size, int packed);   // a size outside 1 to 32 changes nothing
    int Serialize() const;

    /// Does nothing when the list is full.
    void Add(int value);
    int& operator[](int index) { return m_values.at(index); }
    int operator[](int index) const { return m_values.at(index); }
    int Count() const { return int(m_values.size()); }
    void Clear() { m_values.clear(); }
    auto begin() const { return m_values.begin(); }
    auto end() const { return m_values.end(); }

    int Capacity() const { return 32 / m_size; }
    int Size() const { return m_size; }
    int MaxValue() const { return int(~0u >> (32 - m_size)); }

private:
    std::vector<int> m_values;
    int m_size = 1;
};
}
