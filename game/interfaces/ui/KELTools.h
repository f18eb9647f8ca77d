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
class KELWidget;
enum class KELAnimationEvent : int;
enum class KELViewEvent : int;

/// Helpers for windows: texts of times and amounts, random picks, and positions of items in a row.
class KELTools final
{
public:
    /// A duration in words: GetTimeString(seconds, {.periodsCount = 2, .shortening = true}). Below 0 it is "<0".
    static std::string GetTimeString(int seconds, const TimeFormat& format = {});
    /// The same as "1:02:03".
    static std::string GetDigitTimeString(
        int seconds, int periodsCount = 4, bool showZeros = false, bool alwaysTwoDigits = true);
    /// "day" in the form that the number asks for.
    static std::string GetLocatizedDays(int seconds = 0, bool withNumber = false, bool secondsIsDays = false);

    /// "12 345", short "12.3k".
    static std::string CurrencyFormat(int64_t amount, bool isShort = false);
    static std::string CurrencyFormat(const engine::Decimal& amount, bool isShort = false);
    static std::string InsertSeparator(const std::string& price, const std::string& separator = " ");
    static std::string ToDottedString(int value);
    static std::string GetRomanNumber(int value);   // 1 to 13, else empty

    static std::string ColorToString(engine::Colour color);   // the tag that begins it
    static std::string ColorToBracketCode(engine::Colour color);   // "[ff0000]"
    static std::string ColorText(const std::string& text, engine::Colour color);   // colours the numbers only
    static std::string ToStringF(const engine::ValueList& list);   // for the log
    static std::vector<bool> StringToListOfBool(const std::string& source);   // '1' is true

    // All draws come from one generator of the interface.
    static int GetRandom(int count, bool bothSignes = false);   // 0 up to, but without count
    static int GetRandom(int from, int to);
    static float GetRandomF(float value, bool bothSignes = false);
    static bool _50x50();
    static int GetNegative_50x50(int value);
    /// From minIndex up to, but without maxIndex. An empty range gives T's default.
    template<class T>
    static T GetAtRandom(std::vector<T>& list, int minIndex = 0, int maxIndex = INT_MAX, bool remove = false);

    /// The names of an enumeration, ascending by their values as unsigned numbers.
    template<engine::NamedEnum E> static std::vector<std::string> EnumToStringList();
    /// So many steps further in that order; beyond an end lies the other end.
    template<engine::NamedEnum E> static E EnumMath(int position, int shift);
    /// A name, several with commas, or any number.
    template<engine::NamedEnum E> static std::optional<E> ToEnum(const std::string& text)
    {
        return engine::Parse<E>(text, engine::ParseRules::Numbers + engine::ParseRules::Lists);
    }

    /// count 0: up to the end.
    template<class T> static std::vector<T> SubList(const std::vector<T>& source, int fromIndex, int count = 0);
    template<class K, class V> static K GetKeyByValue(const engine::OrderedMap<K, V>& map, const V& value);

    static engine::Colour SetAlpha(engine::Colour color, float alpha) { return {color.r, color.g, color.b, alpha}; }
    static engine::Vec2 Round(engine::Vec2 v);   // halves to the even neighbour
    static engine::Vec3 Round(engine::Vec3 v);
    static engine::Vec2 Clamp(engine::Vec2 v);   // cuts towards zero
    static engine::Vec3 Clamp(engine::Vec3 v);
    static int Value10Degree(float value);   // how often it can be divided by 10 while above 10
    /// The middle of one of several items that stand side by side around 0.
    static float GetCenteredItemsPosition(int itemsCount, int itemIndex, float itemSize, float itemSpacing);
    /// The same for a row that begins at startPos.
    static float GetCenteredItemsPosition(
        int itemsCount, int itemIndex, float itemSize, float itemSpacing, float startPos);

    static engine::Ref<engine::SceneObject> FindDeepChild(engine::SceneObject& parent, const std::string& name);
    /// Below the object, depth first; without allOfThem only the topmost ones of each branch.
    template<class T> static std::vector<engine::Ref<T>> GetChildObjects(engine::SceneObject& parent, bool allOfThem);
    /// Those that belong to no view of their own below the object.
    static std::vector<engine::Ref<KELWidget>> GetFreeWidgets(engine::SceneObject& parent);
    /// What the main camera sees at a point of the screen. With `ignore`, layers that rays don't see are left out.
    static engine::Hit RayCastHit(engine::Vec2 screenPoint, bool ignore = true);
    static bool RayCastHit(engine::Vec2 screenPoint, engine::SceneObject& object);

    // Open and Close, Select and Deselect, Enable and Disable, MouseIn and MouseOut; others are their own.
    static KELViewEvent GetInverseViewEvent(KELViewEvent event);
    static KELAnimationEvent GetInverseAnimationEvent(KELAnimationEvent event);
};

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

template<class T> std::vector<T> KELTools::SubList(const std::vector<T>& source, int fromIndex, int count)
{
    int size = int(source.size());
    int first = std::min(fromIndex, size);
    int end = count == 0 ? size : std::min(first + count, size);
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
