#pragma once

#include <algorithm>
#include <ranges>

/// Minimum and maximum that return a default-constructed element for an empty range. Of equal elements the first wins.
/// The entries of a map are compared by key.
namespace KV::SafeLinq
{
namespace detail
{
template<class Range, class IsBetter> auto Best(const Range& range, IsBetter isBetter)
{
    auto keyOf = [](const auto& element) -> const auto&
    {
        if constexpr (requires { element.first; })
            return element.first;
        else
            return element;
    };
    using Element = std::remove_cvref_t<decltype(*range.begin())>;
    const Element* best = nullptr;
    for (const Element& element : range)
        if (!best || isBetter(keyOf(element), keyOf(*best)))
            best = &element;
    return best ? *best : Element();
}
}

template<class Range> auto Max(const Range& range) { return detail::Best(range, std::greater<>()); }
template<class Range> auto Min(const Range& range) { return detail::Best(range, std::less<>()); }
}
