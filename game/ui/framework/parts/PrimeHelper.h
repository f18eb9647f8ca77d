#pragma once

namespace KV
{
/// Sizes of hash tables.
namespace PrimeHelper
{
bool IsPrime(int candidate);
/// The next size that is at least so large. Below 0 it throws.
int GetPrime(int min);
/// About twice as large.
int ExpandPrime(int oldSize);
}
}
