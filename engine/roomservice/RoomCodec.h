#pragma once

#include "engine/base/Value.h"

#include <span>

namespace engine
{
/// The type byte before each value.
enum class ValueCode : uint8_t
{
    None = 0,
    Bool = 1,
    Byte = 2,
    Int = 3,
    Float = 4,
    Text = 5,
    Bytes = 6,
    Ints = 7,
    List = 8,
    Map = 9,
    Vec2 = 10,
    Vec3 = 11,
    Rotation = 12,
    Custom = 0x63,
};

/// Puts numbers and texts into a frame. Numbers are big-endian.
class FrameWriter
{
public:
    FrameWriter() = default;
    template<class Kind>
    requires std::is_enum_v<Kind>
    explicit FrameWriter(Kind kind) { Byte(uint8_t(kind)); }

    void Byte(uint8_t value) { m_bytes += char(value); }
    void Code(ValueCode code) { Byte(uint8_t(code)); }
    void Short(uint16_t value);
    void Int(int32_t value);
    void Float(float value);
    void Double(double value);
    void Text(std::string_view text);   // up to 65,535 bytes
    void Raw(std::string_view bytes) { m_bytes += bytes; }

    size_t Size() const { return m_bytes.size(); }
    const std::string& Bytes() const { return m_bytes; }
    std::string Take() { return std::move(m_bytes); }

private:
    std::string m_bytes;
};

/// Reads a frame. After truncated or invalid data it stays bad and returns zeros.
class FrameReader
{
public:
    explicit FrameReader(std::string_view bytes) : m_bytes(bytes) {}

    uint8_t Byte();
    uint16_t Short();
    int32_t Int();
    float Float();
    double Double();
    std::string Text();
    std::string_view Raw(size_t size);
    /// All that is still to be read, without reading it.
    std::string_view Rest() const { return m_bytes.substr(m_place); }
    /// The bytes of the next value of the codec, with its code. Custom ones are not looked into.
    std::string_view RawValue();
    std::string_view RawCustom();
    /// Reads the head of a list or map and returns the number of its entries, which come next.
    int Open(ValueCode code);

    void Refuse() { m_isBad = true; }
    bool IsBad() const { return m_isBad; }
    bool IsAtEnd() const { return m_place == m_bytes.size(); }
    /// Everything was read, and nothing was wrong.
    bool HasEndedWell() const { return !m_isBad && IsAtEnd(); }

private:
    void SkipValue(int depth);

    std::string_view m_bytes;
    size_t m_place = 0;
    bool m_isBad = false;
};

/// Serialises values: none, bool, byte, int, float, text, bytes, int arrays, lists, maps with int and text keys, 2 and
/// 3 floats, rotations, and registered types. Enumerations are sent as int.
class RoomCodec
{
public:
    static constexpr int deepest = 8;   // nesting depth of lists and maps
    static constexpr size_t longestCustom = 32767;
    static constexpr size_t largestMap = 1000;   // ten times as many keys with colliding hashes take 0.1 s to read

    /// Registers a custom record type under a letter. `read` returns null for invalid bytes.
    template<class T>
    void Register(char letter, std::vector<uint8_t> (*write)(const T&), Ref<T> (*read)(std::span<const uint8_t>))
    {
        Register({letter, &Class::Of<T>(), [write](const Value& value) { return write(*value.As<T>()); },
            [read](std::span<const uint8_t> bytes) { return Value(read(bytes)); }});
    }

    /// Returns false and logs when the value can't be serialised.
    bool Write(FrameWriter& to, const Value& value) const;
    /// Marks the reader as bad when it holds no valid value.
    Value Read(FrameReader& from) const;

private:
    struct Custom
    {
        char letter;
        const Class* type;
        std::function<std::vector<uint8_t>(const Value&)> write;
        std::function<Value(std::span<const uint8_t>)> read;
    };
    void Register(Custom custom);
    void Write(FrameWriter& to, const Value& value, int depth) const;
    void WriteList(FrameWriter& to, const ValueList& list, int depth) const;
    void WriteMap(FrameWriter& to, const ValueMap& map, int depth) const;
    void WriteCustom(FrameWriter& to, const Value& value) const;
    Value Read(FrameReader& from, int depth) const;
    ValueList ReadList(FrameReader& from, int depth) const;
    ValueMap ReadMap(FrameReader& from, int depth) const;
    Value ReadCustom(FrameReader& from) const;

    std::vector<Custom> m_customs;
};
}
