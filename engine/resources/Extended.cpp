/*
 * Lays one JSON value over another and returns the result, leaving both inputs as they were.
 * Extended descends through objects member by member and passes lists of objects to
 * ExtendedChildren, which calls it again for children of the same name.
 */
#include "engine/resources/Extended.h"

namespace engine
{
namespace
{
/// Children are merged by name; those that the base lacks come behind.
Json ExtendedChildren(const Json& base, const Json& over)
{
    Json merged = base;
    for (const Json& child : over.Items())
    {
        // A child without a name matches nothing, so it is always added as a new one.
        auto same = std::ranges::find_if(merged.Items(),
            [&](const Json& other) { return !child["name"].IsNull() && other["name"] == child["name"]; });
        if (same == merged.Items().end())
            merged.Add(child);
        else
            *same = Extended(*same, child);
    }
    return merged;
}
}

bool HoldsObjects(const std::string& key) { return key == "children" || key == "objects"; }

Json Extended(const Json& base, const Json& over)
{
    if (base.IsObject() && over.IsObject())
    {
        Json merged = base;
        for (const auto& [key, value] : over.Members())
        {
            const Json* old = base.Find(key);
            // Null deletes what the base has: {"a": 1, "b": 2} under {"a": null, "b": 3} gives
            // {"b": 3}.
            if (old && value.IsNull())
                merged.Remove(key);
            else if (!old)
                merged.Members().emplace_back(key, value);
            else
                merged.Set(key, HoldsObjects(key) ? ExtendedChildren(*old, value) : Extended(*old, value));
        }
        return merged;
    }
    if (base.IsList() && over.IsObject())   // entries by key over a list: the field's type knows its key
    {
        Json merged = over;
        merged.Set("*base", base);
        return merged;
    }
    // Lists and plain values aren't mixed; the upper one replaces the lower whole.
    return over;
}
}
