#pragma once

namespace KV
{
/// Sizes of hash tables.
namespace PrimeHelper
{
bool IsPrime(int candidate);
/// Returns the smallest table size that is at least `min`. Throws for a negative one.
int GetPrime(int min);
/// About twice as large.
int ExpandPrime(int oldSize);
}
}
