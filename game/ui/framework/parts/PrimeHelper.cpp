/*
 * Chooses prime sizes for hash tables, from a table where it reaches far enough and otherwise by
 * testing odd numbers upwards. Growth looks for a prime from twice the old size on, limited by a
 * largest size.
 */
#include "game/ui/framework/parts/PrimeHelper.h"

#include <stdexcept>

namespace KV
{
namespace
{
// Has to stay in ascending order for the binary search in GetPrime.
constexpr int primes[] = {3, 7, 11, 17, 23, 29, 37, 47, 59, 71, 89, 107, 131, 163, 197, 239, 293, 353, 431, 521, 631,
    761, 919, 1103, 1327, 1597, 1931, 2333, 2801, 3371, 4049, 4861, 5839, 7013, 8419, 10103, 12143, 14591, 17519, 21023,
    25229, 30293, 36353, 43627, 52361, 62851, 75431, 90523, 108631, 130363, 156437, 187751, 225307, 270371, 324449,
    389357, 467237, 560689, 672827, 807403, 968897, 1162687, 1395263, 1674319, 2009191, 2411033, 2893249, 3471899,
    4166287, 4999559, 5999471, 7199369};
constexpr int largest = 2146435069;
}

bool PrimeHelper::IsPrime(int candidate)
{
    if (candidate % 2 == 0)
        return candidate == 2;
    // The 64-bit divisor keeps its square from overflowing for candidates near INT_MAX.
    for (int64_t divisor = 3; divisor * divisor <= candidate; divisor += 2)
        if (candidate % divisor == 0)
            return false;
    return true;
}

int PrimeHelper::GetPrime(int min)
{
    if (min < 0)
        throw std::invalid_argument("min < 0");
    if (auto found = std::ranges::lower_bound(primes, min); found != std::end(primes))
        return *found;
    for (int64_t size = min | 1; size < INT_MAX; size += 2)
        if (IsPrime(int(size)) && (size - 1) % 101 != 0)
            return int(size);
    return min;
}

int PrimeHelper::ExpandPrime(int oldSize)
{
    // Doubling in 64 bits lets the comparison work where an int would overflow. A size of 7 gives
    // GetPrime(14) = 17.
    return int64_t(oldSize) * 2 > largest && oldSize < largest ? largest : GetPrime(oldSize * 2);
}
}
