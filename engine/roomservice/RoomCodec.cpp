/*
 * Turns values into bytes and back: a type byte, then a payload whose length is fixed by the type
 * or given in 16 bits. Writing tries the simple types first, then lists and maps, which recurse,
 * and last the registered types; a problem at any depth is thrown and ends in the public Write.
 * Reading throws nothing here: the first failure marks the reader as bad, later reads give zeros
 * or nothing, and loops stop. SkipValue walks the same layout as Read without decoding, so a
 * change to the format must be made in both.
 */
#include "engine/roomservice/RoomCodec.h"

#include "engine/base/Log.h"

#include <bit>

namespace engine
{
namespace
{
// Carries the reason out of nested lists and maps, so the methods between needn't pass on a
// failure.
struct CannotTravel
{
    std::string why;
};

uint16_t Count(size_t count)
{
    // Without this check a count of 65,536 would be written as 0, and the reader would take the
    // content for the next values.
    if (count > UINT16_MAX)
        throw CannotTravel{"it is too long"};
    return uint16_t(count);
}

bool IsKey(const Value& value) { return value.Is<int>() || value.Is<std::string>(); }

void WriteFloats(FrameWriter& to, ValueCode code, std::initializer_list<float> numbers)
{
    to.Code(code);
    for (float number : numbers)
        to.Float(number);
}

/// Writes a value without a length of its own. Returns false for any other.
bool WriteNumbers(FrameWriter& to, const Value& value)
{
    if (value.IsEmpty())
        to.Code(ValueCode::None);
    else if (value.Is<bool>())
    {
        to.Code(ValueCode::Bool);
        to.Byte(value.As<bool>());
    }
    else if (value.Is<uint8_t>())
    {
        to.Code(ValueCode::Byte);
        to.Byte(value.As<uint8_t>());
    }
    else if (std::optional<int> number = value.Is<int>() ? value.As<int>() : value.EnumNumber())
    {
        // The condition tests whether there is a number, not its value, so 0 is written too. An
        // enumeration is read back as a plain int.
        to.Code(ValueCode::Int);
        to.Int(*number);
    }
    else if (value.Is<float>())
        WriteFloats(to, ValueCode::Float, {value.As<float>()});
    else if (value.Is<Vec2>())
        WriteFloats(to, ValueCode::Vec2, {value.As<Vec2>().x, value.As<Vec2>().y});
    else if (value.Is<Vec3>())
        WriteFloats(to, ValueCode::Vec3, {value.As<Vec3>().x, value.As<Vec3>().y, value.As<Vec3>().z});
    else if (value.Is<Rotation>())
    {
        const Rotation r = value.As<Rotation>();
        WriteFloats(to, ValueCode::Rotation, {r.x, r.y, r.z, r.w});
    }
    else
        return false;
    return true;
}

/// Writes a text, bytes or whole numbers. Returns false for any other value.
bool WriteArray(FrameWriter& to, const Value& value)
{
    auto begin = [&](ValueCode code, size_t count) {
        to.Code(code);
        to.Short(Count(count));
    };
    if (value.Is<std::string>())
    {
        const std::string text = value.As<std::string>();
        begin(ValueCode::Text, text.size());
        to.Raw(text);
    }
    else if (value.Is<std::vector<uint8_t>>())
    {
        const auto bytes = value.As<std::vector<uint8_t>>();
        begin(ValueCode::Bytes, bytes.size());
        to.Raw({reinterpret_cast<const char*>(bytes.data()), bytes.size()});
    }
    else if (value.Is<std::vector<int>>())
    {
        const auto numbers = value.As<std::vector<int>>();
        begin(ValueCode::Ints, numbers.size());
        for (int number : numbers)
            to.Int(number);
    }
    else
        return false;
    return true;
}
}

void FrameWriter::Short(uint16_t value)
{
    // The high byte goes first: 1000 becomes 3, 232.
    Byte(uint8_t(value >> 8));
    Byte(uint8_t(value));
}

void FrameWriter::Int(int32_t value)
{
    Short(uint16_t(uint32_t(value) >> 16));
    Short(uint16_t(value));
}

// Sends the bit pattern, not a rounded number: 1.0 becomes 3F 80 00 00.
void FrameWriter::Float(float value) { Int(std::bit_cast<int32_t>(value)); }

void FrameWriter::Double(double value)
{
    uint64_t bits = std::bit_cast<uint64_t>(value);
    Int(int32_t(bits >> 32));
    Int(int32_t(bits));
}

void FrameWriter::Text(std::string_view text)
{
    // A text that is too long is cut, so the length before it always fits the bytes that follow.
    // The codec's own texts go through WriteArray instead, which refuses them.
    text = text.substr(0, UINT16_MAX);
    Short(uint16_t(text.size()));
    Raw(text);
}

std::string_view FrameReader::Raw(size_t size)
{
    // All reading passes through this check. Comparing with what is left, rather than adding the
    // size to the place, can't overflow. A failed read doesn't move the place, so it never passes
    // the end. The returned view points into the frame's bytes and is valid only as long as they
    // are.
    if (m_isBad || size > m_bytes.size() - m_place)
    {
        m_isBad = true;
        return {};
    }
    m_place += size;
    return m_bytes.substr(m_place - size, size);
}

uint8_t FrameReader::Byte()
{
    std::string_view byte = Raw(1);
    return byte.empty() ? 0 : uint8_t(byte[0]);
}

uint16_t FrameReader::Short()
{
    // The high byte needs a statement of its own, since the operands of | may be evaluated in
    // either order. Int and Double do the same.
    int high = Byte();
    return uint16_t(high << 8 | Byte());
}

int32_t FrameReader::Int()
{
    uint32_t high = Short();
    return int32_t(high << 16 | Short());
}

/// Not-a-number and infinity are refused: they would spread through positions and physics.
float FrameReader::Float()
{
    auto number = std::bit_cast<float>(Int());
    if (!std::isfinite(number))
        Refuse();
    return m_isBad ? 0 : number;
}

double FrameReader::Double()
{
    // The halves become unsigned before they are widened. A negative low half would otherwise
    // extend its sign and overwrite the high half with ones.
    uint64_t high = uint32_t(Int());
    return std::bit_cast<double>(high << 32 | uint32_t(Int()));
}

std::string FrameReader::Text() { return std::string(Raw(Short())); }

/// Reads the payload of a custom value, which follows its type letter. The length is signed.
std::string_view FrameReader::RawCustom()
{
    uint16_t size = Short();
    // The length is read as unsigned, so a negative one such as -1 arrives as 65,535 and is
    // refused here too. Raw then returns nothing.
    if (size > RoomCodec::longestCustom)
        Refuse();
    return Raw(size);
}

std::string_view FrameReader::RawValue()
{
    // SkipValue moves the place to the value's end, and the view covers all between, including the
    // type byte.
    size_t begin = m_place;
    SkipValue(0);
    return m_isBad ? std::string_view() : m_bytes.substr(begin, m_place - begin);
}

int FrameReader::Open(ValueCode code)
{
    // There is no need to return early: once the reader is bad, Short gives 0 and the caller has
    // no entries to read.
    if (ValueCode(Byte()) != code)
        Refuse();
    return Short();
}

// Checks type codes, lengths and nesting only. The content of a value is judged when Read decodes
// it.
void FrameReader::SkipValue(int depth)
{
    auto code = ValueCode(Byte());
    switch (code)
    {
    case ValueCode::None:
        break;
    case ValueCode::Bool:
    case ValueCode::Byte:
        Raw(1);
        break;
    case ValueCode::Int:
    case ValueCode::Float:
        Raw(4);
        break;
    case ValueCode::Text:
    case ValueCode::Bytes:
        Raw(Short());
        break;
    case ValueCode::Ints:
        Raw(size_t(4) * Short());
        break;
    case ValueCode::Vec2:
        Raw(8);
        break;
    case ValueCode::Vec3:
        Raw(12);
        break;
    case ValueCode::Rotation:
        Raw(16);
        break;
    case ValueCode::Custom:
        Byte();
        RawCustom();
        break;
    case ValueCode::List:
    case ValueCode::Map:
        // The outermost value has depth 0, so eight lists can be nested and a ninth is refused.
        // This also bounds the recursion.
        if (depth == RoomCodec::deepest)
            return Refuse();
        // A map's entry is two values, so 3 entries are skipped as 6. A high count in a short
        // frame costs little, as the loop ends at the first failed read.
        for (int left = Short() * (code == ValueCode::Map ? 2 : 1); left > 0 && !m_isBad; --left)
            SkipValue(depth + 1);
        break;
    default:
        Refuse();
    }
}

// The order matters: WriteCustom takes the first entry whose type fits, so a derived type must be
// registered before its base.
void RoomCodec::Register(Custom custom) { m_customs.push_back(std::move(custom)); }

bool RoomCodec::Write(FrameWriter& to, const Value& value) const
{
    try
    {
        // What was written before a problem stays in the frame, so after a false result the frame
        // isn't fit to send.
        Write(to, value, 0);
        return true;
    }
    catch (const CannotTravel& problem)
    {
        Log::Error("a value can't be sent, " + problem.why + ": " + value.Text());
        return false;
    }
}

void RoomCodec::Write(FrameWriter& to, const Value& value, int depth) const
{
    // Both return false before they write anything, so the next kind can be tried on the same
    // frame.
    if (WriteNumbers(to, value) || WriteArray(to, value))
        return;
    const bool isList = value.Is<ValueList>();
    if (!isList && !value.Is<ValueMap>())
        return WriteCustom(to, value);
    // Checked only for lists and maps: a number inside the eighth list has depth 8 and is still
    // written. Read has the same limit.
    if (depth == deepest)
        throw CannotTravel{"it is nested too deeply"};
    if (isList)
        WriteList(to, value.As<ValueList>(), depth + 1);
    else
        WriteMap(to, value.As<ValueMap>(), depth + 1);
}

void RoomCodec::WriteList(FrameWriter& to, const ValueList& list, int depth) const
{
    to.Code(ValueCode::List);
    to.Short(Count(list.size()));
    for (const Value& entry : list)
        Write(to, entry, depth);
}

void RoomCodec::WriteMap(FrameWriter& to, const ValueMap& map, int depth) const
{
    // ReadMap refuses more entries than this, so a larger map would make the whole frame
    // unreadable.
    if (map.Count() > largestMap)
        throw CannotTravel{"it is too long"};
    to.Code(ValueCode::Map);
    to.Short(Count(map.Count()));
    for (const auto& [key, entry] : map)
    {
        if (!IsKey(key))
            throw CannotTravel{"a key is neither int nor text"};
        Write(to, key, depth);
        Write(to, entry, depth);
    }
}

void RoomCodec::WriteCustom(FrameWriter& to, const Value& value) const
{
    const Class& type = value.ClassOf();
    auto custom = std::ranges::find_if(m_customs, [&](const Custom& known) { return type.IsA(*known.type); });
    if (custom == m_customs.end())
        throw CannotTravel{"its type is not known"};
    // The bytes are made and measured before the type byte is written, since the length must
    // precede them. The limit also makes the cast to 16 bits exact.
    std::vector<uint8_t> bytes = custom->write(value);
    if (bytes.size() > longestCustom)
        throw CannotTravel{"it is too long"};
    to.Code(ValueCode::Custom);
    to.Byte(uint8_t(custom->letter));
    to.Short(uint16_t(bytes.size()));
    to.Raw({reinterpret_cast<const char*>(bytes.data()), bytes.size()});
}

Value RoomCodec::Read(FrameReader& from, int depth) const
{
    // Braced initialisers are evaluated from left to right.
    switch (const auto code = ValueCode(from.Byte()))
    {
    case ValueCode::None:
        return {};
    case ValueCode::Bool:
        return from.Byte() != 0;
    case ValueCode::Byte:
        return from.Byte();
    case ValueCode::Int:
        return from.Int();
    case ValueCode::Float:
        return from.Float();
    case ValueCode::Vec2:
        return Vec2{from.Float(), from.Float()};
    case ValueCode::Vec3:
        return Vec3{from.Float(), from.Float(), from.Float()};
    case ValueCode::Rotation:
        return Rotation{from.Float(), from.Float(), from.Float(), from.Float()};
    case ValueCode::Text:
        return from.Text();
    case ValueCode::Bytes:
    {
        std::string_view bytes = from.Raw(from.Short());
        return std::vector<uint8_t>(bytes.begin(), bytes.end());
    }
    case ValueCode::Ints:
    {
        std::vector<int> numbers;
        // The array grows with what arrives instead of being reserved by the announced count,
        // which may be far higher than the frame can hold.
        for (int left = from.Short(); left > 0 && !from.IsBad(); --left)
            numbers.push_back(from.Int());
        return numbers;
    }
    case ValueCode::List:
    case ValueCode::Map:
        // Reading goes on after the refusal, but the bad reader gives a count of 0, so the
        // recursion ends with an empty list or map.
        if (depth == deepest)
            from.Refuse();
        return code == ValueCode::List ? Value(ReadList(from, depth + 1)) : Value(ReadMap(from, depth + 1));
    case ValueCode::Custom:
        return ReadCustom(from);
    }
    from.Refuse();
    return {};
}

ValueList RoomCodec::ReadList(FrameReader& from, int depth) const
{
    ValueList list;
    for (int left = from.Short(); left > 0 && !from.IsBad(); --left)
        list.push_back(Read(from, depth));
    return list;
}

ValueMap RoomCodec::ReadMap(FrameReader& from, int depth) const
{
    ValueMap map;
    for (int left = from.Short(); left > 0 && !from.IsBad(); --left)
    {
        // The key is read before the call to Set, because the order in which arguments are
        // evaluated isn't fixed.
        Value key = Read(from, depth);
        // The 1001st entry is refused before it is added. The entry set after a refusal does no
        // harm, as the public Read drops the whole map.
        if (!IsKey(key) || map.Count() == largestMap)
            from.Refuse();
        map.Set(key, Read(from, depth));
    }
    return map;
}

Value RoomCodec::ReadCustom(FrameReader& from) const
{
    const char letter = char(from.Byte());
    std::string_view bytes = from.RawCustom();
    auto custom = std::ranges::find(m_customs, letter, &Custom::letter);
    Value value;
    if (!from.IsBad() && custom != m_customs.end())
        value = custom->read({reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size()});
    // An unknown letter, a truncated payload and a null from the type's own reader all leave the
    // value empty, and are refused together.
    if (value.IsEmpty())
        from.Refuse();
    return value;
}

Value RoomCodec::Read(FrameReader& from) const
{
    Value value = Read(from, 0);
    // A valid none gives an empty value as well, so only IsBad tells the caller whether reading
    // failed.
    return from.IsBad() ? Value() : value;   // never half a list
}
}
