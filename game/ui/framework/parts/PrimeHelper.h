#pragma once

namespace KV
{
/// Prime sizes for hash tables.
namespace PrimeHelper
{
bool IsPrime(int candidate);
/// Returns the smallest table size that is at least `min`. Throws for a negative one.
int GetPrime(int min);
/// Returns the next table size, at least twice the old one.
int ExpandPrime(int oldSize);
}
}
