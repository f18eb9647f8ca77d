#include "engine/base/Value.h"

#include "engine/base/maths/Decimal.h"
#include "engine/base/objects/TypeName.h"
#include "engine/base/text/Text.h"

#include <stdexcept>

namespace engine
{
namespace detail
{
namespace
{
std::string Tuple(std::initializer_list<float> numbers)
{
    std::vector<std::string> texts;
    for (float number : numbers)
        texts.push_back(ToText(number));
    return "(" + Join(texts, ", ") + ")";
}

/// Returns how often a value counts in a parameter bag: once for each class from its own up to the wanted one.
int Steps(const Class& own, const Class& wanted)
{
    int steps = 0;
    int highest = 0;
    for (const Class* step = &own; step; step = step->Parent())
    {
        ++steps;
        if (step->IsA(wanted))
            highest = steps;
    }
    return highest;
}

template<class Count> int Place(const ValueList& values, int index, Count count)
{
    for (size_t place = 0; place < values.size() && index >= 0; ++place)
    {
        if (values[place].IsEmpty())
            continue;
        index -= count(values[place].ClassOf());
        if (index < 0)
            return int(place);
    }
    return -1;
}
}

std::string TextOf(bool value) { return value ? "True" : "False"; }
std::string TextOf(double value) { return ToText(value); }
std::string TextOf(float value) { return ToText(value); }
std::string TextOf(Vec2 value) { return Tuple({value.x, value.y}); }
std::string TextOf(Vec3 value) { return Tuple({value.x, value.y, value.z}); }
std::string TextOf(Vec4 value) { return Tuple({value.x, value.y, value.z, value.w}); }
std::string TextOf(Rotation value) { return Tuple({value.x, value.y, value.z, value.w}); }
std::string TextOf(Colour value) { return Tuple({value.r, value.g, value.b, value.a}); }
std::string TextOf(const Decimal& value) { return value.ToText(); }
std::string TextOf(const Value& value) { return value.Text(); }

std::string TextOf(const Ref<Object>& value) { return value ? Class::Of(typeid(*value)).Name() : "none"; }

int PlaceByValue(const ValueList& values, const Class& wanted, int index, bool isPlain)
{
    return Place(values, index,
        [&](const Class& own) { return isPlain ? &own == &wanted : own.IsA(wanted) || wanted.IsA(own); });
}

int PlaceByStep(const ValueList& values, const Class& wanted, int index, bool isPlain)
{
    return Place(values, index, [&](const Class& own) { return isPlain ? int(&own == &wanted) : Steps(own, wanted); });
}
}

Value::Value(const Value& other) : m_kind(other.m_kind)
{
    if (m_kind)
        m_kind->copy(m_room, other.m_room);
}

Value::Value(Value&& other) noexcept : m_kind(std::exchange(other.m_kind, nullptr))
{
    if (m_kind)
        m_kind->move(m_room, other.m_room);
}

Value& Value::operator=(Value&& other) noexcept
{
    if (this != &other)
    {
        this->~Value();
        new (this) Value(std::move(other));
    }
    return *this;
}

Value::~Value()
{
    if (m_kind)
        m_kind->end(m_room);
}

const Class& Value::ClassOf() const
{
    if (Ref<Object> object = HeldObject())
        return Class::Of(typeid(*object));
    if (!m_kind)
        throw std::logic_error("an empty value has no class");
    return Class::Of(m_kind->type);
}

bool Value::operator==(const Value& other) const
{
    if (IsEmpty() || other.IsEmpty())
        return IsEmpty() && other.IsEmpty();
    return m_kind->type == other.m_kind->type && m_kind->equal(m_room, other.m_room);
}

std::string Value::Text() const { return IsEmpty() ? "none" : m_kind->text(m_room); }

void Value::ThrowWrong(const Class& wanted) const
{
    throw std::logic_error("no " + wanted.Name() + " but " + (IsEmpty() ? "nothing" : ClassOf().Name()));
}
}
