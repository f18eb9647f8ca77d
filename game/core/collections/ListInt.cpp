/*
 * Packs a list of small numbers into the bits of one int, the first number in the lowest bits, and
 * unpacks it again.
 */
#include "game/core/collections/ListInt.h"

namespace AETools
{
void ListInt::Deserialize(int size, int packed)
{
    if (size < 1 || size > 32)
        return;
    m_size = size;
    m_values.clear();
    for (int place = 0; place < Capacity(); ++place)
    {
        int value = int(unsigned(packed) >> (place * size)) & MaxValue();
        if (value != MaxValue())
            m_values.push_back(value);
    }
}

int ListInt::Serialize() const
{
    unsigned packed = ~0u;
    for (int place = 0; place < Count(); ++place)
    {
        // With 4 bits each, the list 3, 5 packs to 0xFFFFFF53, and the untouched places stay
        // empty.
        packed &= ~(unsigned(MaxValue()) << (place * m_size));
        packed |= (unsigned(m_values[place]) & MaxValue()) << (place * m_size);
    }
    return int(packed);
}

void ListInt::Add(int value)
{
    if (Count() < Capacity())
        m_values.push_back(value);
}
}
