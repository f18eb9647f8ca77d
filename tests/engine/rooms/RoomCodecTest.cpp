/*
 * Pins the bytes in which values travel and checks that damaged or unsuitable ones are refused. A
 * value goes through the codec into a FrameWriter, and its bytes come back through a FrameReader,
 * which turns bad when they can't be read. Parcel serves as a type registered under a letter, with
 * Pack and Unpack as its two directions.
 */
#include "engine/roomservice/RoomCodec.h"

#include "engine/base/Log.h"

using namespace engine;

ENGINE_ENUM(Wheel, Front, Back)

namespace
{
/// Travels as its bytes; an empty one can't be read.
struct Parcel : Object
{
    std::vector<uint8_t> bytes;

    static std::vector<uint8_t> Pack(const Parcel& parcel) { return parcel.bytes; }
    static Ref<Parcel> Unpack(std::span<const uint8_t> bytes)
    {
        if (bytes.empty())
            return {};
        Ref<Parcel> parcel = New<Parcel>();
        parcel->bytes.assign(bytes.begin(), bytes.end());
        return parcel;
    }
};

Ref<Parcel> ParcelOf(std::vector<uint8_t> bytes)
{
    Ref<Parcel> parcel = New<Parcel>();
    parcel->bytes = std::move(bytes);
    return parcel;
}

std::string Hex(std::string_view bytes)
{
    std::string text;
    // Unsigned, or bytes from 0x80 could be negative and give a wrong index. 0xC8 becomes "C8".
    for (unsigned char c : bytes)
        text += {"0123456789ABCDEF"[c >> 4], "0123456789ABCDEF"[c & 15]};
    return text;
}

struct RoomCodecTest : testing::Test
{
    RoomCodec codec;
    RoomCodecTest() { codec.Register('A', &Parcel::Pack, &Parcel::Unpack); }

    std::string Written(const Value& value)
    {
        FrameWriter frame;
        return codec.Write(frame, value) ? frame.Take() : "refused";
    }
};

ValueMap MapOf(size_t count)
{
    ValueMap map;
    for (size_t key = 0; key < count; ++key)
        map.Set(int(key), Value());
    return map;
}

// Nested(3) is { { { 1 } } }. The depth must be at least 1, or the recursion has no end.
ValueList Nested(int depth) { return depth == 1 ? ValueList{1} : ValueList{Value(Nested(depth - 1))}; }
}

TEST_F(RoomCodecTest, ValuesHaveAgreedBytesAndNoneIsReadFromLess)
{
    // The first byte tells the kind, and numbers follow with the high byte first: -2 is 03 and
    // FFFFFFFE. A text's length counts bytes, so two Cyrillic letters have 0004. A registered type
    // is 63, its letter and a two-byte length, here 000E for 14 bytes.
    const std::pair<Value, std::string> cases[] = {
        {Value(), "00"},
        {true, "0101"},
        {uint8_t(200), "02C8"},
        {-2, "03FFFFFFFE"},
        {1.5f, "043FC00000"},
        {"Вы", "050004D092D18B"},
        {std::vector<uint8_t>{1, 255}, "06000201FF"},
        {std::vector<int>{1, -1}, "07000200000001FFFFFFFF"},
        {ValueList{7, true}, "08000203000000070101"},
        {ValueMap{{"b", 1}, {3, Value()}},
            "0900020500016203000000010300000003"
            "00"},
        {Vec2{1, 2}, "0A3F80000040000000"},
        {Vec3{1, 2, 0}, "0B3F8000004000000000000000"},
        {Rotation(), "0C0000000000000000000000003F800000"},
        // An event 1502 with the list [7, true] as it stands in the game's own record.
        {ParcelOf({0xDE, 0x05, 0, 0, 8, 0, 2, 3, 0, 0, 0, 7, 1, 1}), "6341000EDE05000008000203000000070101"},
    };
    for (const auto& [value, hex] : cases)
    {
        std::string bytes = Written(value);
        EXPECT_EQ(Hex(bytes), hex);
        FrameReader whole(bytes);
        EXPECT_EQ(Hex(Written(codec.Read(whole))), hex);
        EXPECT_TRUE(whole.HasEndedWell());
        // Each shorter prefix must turn the reader bad, whether the value is decoded or just
        // skipped as raw bytes.
        for (size_t length = 0; length < bytes.size(); ++length)
        {
            FrameReader cut(std::string_view(bytes).substr(0, length));
            codec.Read(cut);
            EXPECT_TRUE(cut.IsBad()) << hex << " cut to " << length;
            FrameReader skipped(std::string_view(bytes).substr(0, length));
            EXPECT_EQ(skipped.RawValue(), "");
            EXPECT_TRUE(skipped.IsBad()) << hex << " cut to " << length;
        }
    }
    EXPECT_EQ(Written(Wheel::Back), Written(1));
}

TEST_F(RoomCodecTest, RefusesWhatCannotTravel)
{
    int errors = 0;
    int handler = Log::AddHandler([&](const Log::Line&, auto&) { ++errors; });
    // 32768 bytes are one more than a signed 16-bit length can hold, and 70000 letters are more
    // than an unsigned one can. A single unsuitable entry, such as the double 2.0, refuses its
    // whole list.
    const Value cases[] = {1.0, int64_t(1), New<Object>(), std::string(70000, 'x'),
        ParcelOf(std::vector<uint8_t>(32768)), Nested(9), ValueMap{{1.5f, 1}}, ValueList{1, 2.0},
        MapOf(RoomCodec::largestMap + 1)};
    for (const Value& value : cases)
        EXPECT_EQ(Written(value), "refused") << value.Text().substr(0, 50);
    Log::RemoveHandler(handler);
    EXPECT_EQ(errors, 9);
    EXPECT_NE(Written(Nested(8)), "refused");
}

TEST_F(RoomCodecTest, RefusesBadBytes)
{
    using namespace std::string_literals;
    // The suffix s keeps the zero bytes, at which a plain literal would end.
    const std::string cases[] = {
        "\x0D"s,   // no such kind
        "c\x41\x80\x00"s + std::string(32768, 'x'),   // a negative length
        "\x08\xFF\xFF"s,   // many entries, and none there
        "\x09\x00\x01\x01\x01\x00"s,   // a map with a bool as key
        "cZ\x00\x01x"s,   // a type that nobody registered
        "cA\x00\x00"s,   // one that its reader refuses
        "\x08\x00\x01\x08\x00\x01\x08\x00\x01\x08\x00\x01\x08\x00\x01\x08\x00\x01\x08\x00\x01\x08\x00\x01\x08\x00\x00"s,
    };
    for (const std::string& bytes : cases)
    {
        FrameReader reader(bytes);
        codec.Read(reader);
        EXPECT_TRUE(reader.IsBad()) << Hex(bytes.substr(0, 10));
    }

    std::string map = Written(MapOf(RoomCodec::largestMap));
    FrameReader largest(map);
    EXPECT_EQ(codec.Read(largest).As<ValueMap>().Count(), RoomCodec::largestMap);
    ++map[2];   // the lower byte of the count
    // The appended entry has the key 0x7F000000 and an empty value, so the bytes match the raised
    // count and just the size of the map can be at fault.
    map += "\x03\x7F\0\0\0\0"s;
    FrameReader tooLarge(map);
    codec.Read(tooLarge);
    EXPECT_TRUE(tooLarge.IsBad());
}
