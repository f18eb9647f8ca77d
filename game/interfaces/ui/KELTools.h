#pragma once

#include "engine/base/Value.h"
#include "engine/scene/SceneObject.h"
#include "game/interfaces/ui/TimeFormat.h"

namespace engine
{
struct Hit;
}

namespace KV
{
class KELParams;
class KELWidget;
enum class KELAnimationEvent : int;
enum class KELViewEvent : int;

/// Helpers for windows: texts of times and amounts, random picks, and positions of items in a row.
class KELTools final
{
public:
    /// Formats a duration in words, such as GetTimeString(seconds, {.periodsCount = 2}). A negative one gives "<0".
    static std::string GetTimeString(int seconds, const TimeFormat& format = {});
    /// Formats a duration in digits, such as "1:02:03".
    static std::string GetDigitTimeString(
        int seconds, int periodsCount = 4, bool showZeros = false, bool alwaysTwoDigits = true);
    /// Returns the word for "day" in the plural form that the number needs.
    static std::string GetLocatizedDays(int seconds = 0, bool withNumber = false, bool secondsIsDays = false);

    /// Formats an amount as "12 345", or in short form as "12.3k".
    static std::string CurrencyFormat(int64_t amount, bool isShort = false);
    static std::string CurrencyFormat(const engine::Decimal& amount, bool isShort = false);
    static std::string InsertSeparator(const std::string& price, const std::string& separator = " ");
    static std::string ToDottedString(int value);
    static std::string GetRomanNumber(int value);   // 1 to 13, else empty

    static std::string ColorToString(engine::Colour color);   // the opening colour tag
    static std::string ColorToBracketCode(engine::Colour color);   // "[ff0000]"
    static std::string ColorText(const std::string& text, engine::Colour color);   // colours the numbers only
    static std::string ToStringF(const engine::ValueList& list);   // for the log
    /// Returns the keys, then the values, each followed by a blank.
    template<class K, class V> static std::string ToStringF(const engine::OrderedMap<K, V>& map);
    /// Returns the class name and the serialised fields of a component, one on each line.
    static std::string ToStringF(const engine::Ref<engine::Component>& component);
    static std::vector<bool> StringToListOfBool(const std::string& source);   // '1' is true

    // All random functions share one generator.
    static int GetRandom(int count, bool bothSignes = false);   // from 0 to count - 1
    static int GetRandom(int from, int to);
    static float GetRandomF(float value, bool bothSignes = false);
    static bool _50x50();
    static int GetNegative_50x50(int value);
    /// Returns a random element from minIndex to maxIndex - 1, or T's default for an empty range.
    template<class T>
    static T GetAtRandom(std::vector<T>& list, int minIndex = 0, int maxIndex = INT_MAX, bool remove = false);

    /// Returns the member names, ordered by their values as unsigned numbers.
    template<engine::NamedEnum E> static std::vector<std::string> EnumToStringList();
    /// Returns the member at position + shift in that order. A position past either end gives the other end.
    template<engine::NamedEnum E> static E EnumMath(int position, int shift);
    /// Appends the members that the list lacks, in that order.
    template<engine::NamedEnum E> static std::vector<E>& AddEnumValues(std::vector<E>& list);
    /// Parses a member name, several names with commas, or a number.
    template<engine::NamedEnum E> static std::optional<E> ToEnum(const std::string& text)
    {
        return engine::Parse<E>(text, engine::ParseRules::Numbers + engine::ParseRules::Lists);
    }

    /// Returns `count` elements from fromIndex on. A count of 0 means up to the end.
    template<class T> static std::vector<T> SubList(const std::vector<T>& source, int fromIndex, int count = 0);
    template<class K, class V> static K GetKeyByValue(const engine::OrderedMap<K, V>& map, const V& value);

    /// Copies all entries into the target, replacing those with equal keys.
    template<class K, class V>
    static void MergeDict(engine::OrderedMap<K, V>& target, const engine::OrderedMap<K, V>& added);
    /// Returns one new bag for each element.
    static std::vector<engine::Ref<KELParams>> GetKELParamsList(const engine::ValueList& source);

    static engine::Colour GetColor(uint8_t r, uint8_t g, uint8_t b, uint8_t a)
    {
        return {r / 255.f, g / 255.f, b / 255.f, a / 255.f};
    }
    static engine::Colour SetAlpha(engine::Colour color, float alpha) { return {color.r, color.g, color.b, alpha}; }
    static engine::Vec2 Round(engine::Vec2 v);   // halves are rounded to even
    static engine::Vec3 Round(engine::Vec3 v);
    static engine::Vec2 Clamp(engine::Vec2 v);   // truncates towards zero
    static engine::Vec3 Clamp(engine::Vec3 v);
    static int Value10Degree(float value);   // how often it can be divided by 10 while above 10
    /// Returns the centre of an item in a row that is centred on 0.
    static float GetCenteredItemsPosition(int itemsCount, int itemIndex, float itemSize, float itemSpacing);
    /// Returns the position of an item in a row that begins at startPos.
    static float GetCenteredItemsPosition(
        int itemsCount, int itemIndex, float itemSize, float itemSpacing, float startPos);

    static engine::Ref<engine::SceneObject> FindDeepChild(engine::SceneObject& parent, const std::string& name);
    /// Collects the components below the object, depth first. Without allOfThem, only the topmost of each branch.
    template<class T> static std::vector<engine::Ref<T>> GetChildObjects(engine::SceneObject& parent, bool allOfThem);
    /// Returns widgets for the images and texts below the object, skipping nested views.
    static std::vector<engine::Ref<KELWidget>> GetFreeWidgets(engine::SceneObject& parent);
    /// Casts a ray from the main camera through a screen point. With `ignore` it skips the layer "Ignore Raycast".
    static engine::Hit RayCastHit(engine::Vec2 screenPoint, bool ignore = true);
    static bool RayCastHit(engine::Vec2 screenPoint, engine::SceneObject& object);

    // The inverse pairs are Open/Close, Select/Deselect, Enable/Disable and MouseIn/MouseOut. Other events map to
    // themselves.
    static KELViewEvent GetInverseViewEvent(KELViewEvent event);
    static KELAnimationEvent GetInverseAnimationEvent(KELAnimationEvent event);
};

template<class K, class V> std::string KELTools::ToStringF(const engine::OrderedMap<K, V>& map)
{
    std::string keys, values;
    for (const auto& [key, value] : map)
    {
        keys += engine::Value(key).Text() + " ";
        values += engine::Value(value).Text() + " ";
    }
    return keys + values;
}

template<class T> T KELTools::GetAtRandom(std::vector<T>& list, int minIndex, int maxIndex, bool remove)
{
    int first = std::max(minIndex, 0);
    int end = std::min(maxIndex, int(list.size()));
    if (first >= end)
        return T();

    T picked = list[first + GetRandom(end - first)];
    if (remove)
        list.erase(std::find(list.begin(), list.end(), picked));
    return picked;
}

template<engine::NamedEnum E> std::vector<std::string> KELTools::EnumToStringList()
{
    std::vector<std::string> names;
    for (E value : engine::ValuesUnsigned<E>())
        names.push_back(engine::NameOf(value));
    return names;
}

template<engine::NamedEnum E> E KELTools::EnumMath(int position, int shift)
{
    std::vector<E> values = engine::ValuesUnsigned<E>();
    position += shift;
    if (position < 0)
        return values.back();
    return position < int(values.size()) ? values[position] : values.front();
}

template<engine::NamedEnum E> std::vector<E>& KELTools::AddEnumValues(std::vector<E>& list)
{
    for (E value : engine::ValuesUnsigned<E>())
        if (std::ranges::find(list, value) == list.end())
            list.push_back(value);
    return list;
}

template<class K, class V>
void KELTools::MergeDict(engine::OrderedMap<K, V>& target, const engine::OrderedMap<K, V>& added)
{
    if (&target != &added)
        for (const auto& [key, value] : added)
            target.Set(key, value);
}

template<class T> std::vector<T> KELTools::SubList(const std::vector<T>& source, int fromIndex, int count)
{
    int size = int(source.size());
    int first = std::clamp(fromIndex, 0, size);
    int end = count == 0 ? size : first + std::clamp(count, 0, size - first);
    return {source.begin() + first, source.begin() + end};
}

template<class K, class V> K KELTools::GetKeyByValue(const engine::OrderedMap<K, V>& map, const V& value)
{
    for (const auto& [key, entry] : map)
        if (entry == value)
            return key;
    return K();
}

template<class T> std::vector<engine::Ref<T>> KELTools::GetChildObjects(engine::SceneObject& parent, bool allOfThem)
{
    std::vector<engine::Ref<T>> found;
    for (const engine::Ref<engine::SceneObject>& child : parent.Children())
    {
        engine::Ref<T> part = child->Get<T>();
        if (part)
            found.push_back(part);
        if (!part || allOfThem)
            for (const engine::Ref<T>& below : GetChildObjects<T>(*child, allOfThem))
                found.push_back(below);
    }
    return found;
}
}
