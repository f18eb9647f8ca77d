#pragma once

namespace KV
{
/// Remembers the last few values and their sum.
template<class TypeElement, class TypeSumm> class IMemoryArray
{
public:
    virtual void AddNew(TypeElement value) = 0;   // in place of the oldest
    virtual TypeSumm GetSumm() const = 0;
    virtual TypeElement GetOldestElement() const = 0;
    virtual TypeElement GetYoungestElement() const = 0;
};
}
