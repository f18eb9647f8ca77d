/*
 * Pins down the exact bytes of the multiplayer records: events, vehicle states, disconnect infos
 * and room countries. Expected bytes are written as hex and turned into a vector by FromHex; a
 * record is serialized and compared with them, then read back and serialized again.
 * ExpectShorterOnesRefused cuts the same bytes to each smaller length and wants the reader to
 * reject them. Further cases feed complete but impossible values, such as a NaN or a negative
 * length.
 */
#include "game/interfaces/multiplayer/Dispatcher.h"
#include "game/interfaces/multiplayer/HistoryItem.h"
#include "game/interfaces/multiplayer/PlayerDisconnectInfo.h"
#include "game/interfaces/multiplayer/RoomCountryInfo.h"
#include "tests/EngineTest.h"

using namespace engine;
using namespace KV;

namespace
{
using Adapter = Dispatcher::PhotonEventAdapter;
using WireFormatTest = EngineTest;

// Blanks are removed first, so groups may have any length that reads well. The rest is taken two
// digits at a time, FEFF giving 254 and 255, so the number of digits has to be even.
std::vector<uint8_t> FromHex(std::string text)
{
    std::erase(text, ' ');
    std::vector<uint8_t> bytes;
    for (size_t at = 0; at < text.size(); at += 2)
        bytes.push_back(uint8_t(std::stoi(text.substr(at, 2), nullptr, 16)));
    return bytes;
}

// The reader may return a reference or an optional, as the result is only tested for being empty.
// A record of 12 bytes is tried with 0 to 11 of them.
template<class Read> void ExpectShorterOnesRefused(const std::vector<uint8_t>& bytes, Read read)
{
    for (size_t size = 0; size < bytes.size(); ++size)
        EXPECT_FALSE(read(std::vector(bytes.begin(), bytes.begin() + long(size)))) << "cut to " << size << " bytes";
}
}

TEST_F(WireFormatTest, EachPayloadHasItsBytesAndIsRefusedWhenCutShort)
{
    const Vec3 point{1, -2, 0.5f};
    const std::string pointBytes = "0000803F 000000C0 0000003F";
    // The id comes first with its low byte in front: 300 is 0x012C and becomes 2C010000. The order
    // within the payload depends on the class: EventInfo_II writes 1 as 00000001, EventInfo_IIV as
    // 01000000. A bool takes one byte in EventInfo_IIB but four in EventInfo_IB. The length of a
    // string counts its UTF-8 bytes, so the two letters of EventInfo_S give 3.
    const std::tuple<int, Ref<EventInfo>, std::string> cases[] = {
        {5, New<EventInfo_I>(-2), "05000000 FEFFFFFF"},
        {10, New<EventInfo_SimpleEvent>(), "0A000000"},
        {99, New<EventInfo_SimpleEvent>(), "63000000"},
        {100, New<EventInfo_I>(1), "64000000 01000000"},
        {200, New<EventInfo_II>(1, 2), "C8000000 00000001 00000002"},
        {300, New<EventInfo_IIV>(1, 2, point), "2C010000 01000000 02000000" + pointBytes},
        {499, New<EventInfo_IV>(1, point), "F3010000 01000000" + pointBytes},
        {501, New<EventInfo_III>(1, 2, 3), "F5010000 00000001 00000002 00000003"},
        {600, New<EventInfo_IIIV>(1, 2, 3, point), "58020000 01000000 02000000 03000000" + pointBytes},
        {701, New<EventInfo_S>("aя"), "BD020000 03000000 61D18F"},
        {800, New<EventInfo_IIII>(1, 2, -1, 4), "20030000 00000001 00000002 FFFFFFFF 00000004"},
        {900, New<EventInfo_B>(true), "84030000 01"},
        {1000, New<EventInfo_IID>(1, 2, 1.0), "E8030000 00000001 00000002 000000000000F03F"},
        {1250, New<EventInfo_IB>(7, true), "E2040000 00000007 00000001"},
        {1300, New<EventInfo_IIIIV>(1, 2, 3, 4, point), "14050000 01000000 02000000 03000000 04000000" + pointBytes},
        {1400, New<EventInfo_BIIII>(true, 1, 2, 3, 4), "78050000 01000000 01000000 02000000 03000000 04000000"},
        {1502, New<EventInfo_U>(ValueList{7, true}), "DE050000 080002 0300000007 0101"},
        {1799, New<EventInfo_IIB>(1, 2, true), "07070000 00000001 00000002 01"},
    };
    for (const auto& [id, info, hex] : cases)
    {
        SCOPED_TRACE(id);
        Adapter sent;
        sent.eventId = EventId(id);
        sent.eventInfo = info;
        EXPECT_EQ(Adapter::SerializeAdapter(sent), FromHex(hex));

        Ref<Adapter> received = Adapter::DeserializeAdapter(FromHex(hex));
        ASSERT_TRUE(received);
        EXPECT_EQ(received->eventInfo->ToString(), info->ToString());   // begins with the class
        EXPECT_EQ(Adapter::SerializeAdapter(*received), FromHex(hex));
        ExpectShorterOnesRefused(FromHex(hex), Adapter::DeserializeAdapter);
    }
}

TEST_F(WireFormatTest, ImpossiblePayloadsAreRefused)
{
    for (const char* hex : {
             "90010000 01000000 0000C07F 00000000 00000000",   // not-a-number in a point
             "DE050000 080001 0B 7F800000 00000000 00000000",   // infinity in a list's point
             "DE050000 0300000007",   // an int where the list belongs
             "BD020000 FFFFFFFF 61",   // a negative length
         })
        EXPECT_FALSE(Adapter::DeserializeAdapter(FromHex(hex))) << hex;

    // The expected message is announced before the call that logs it. 1800 is 0x0708, one more
    // than the last id in the table above.
    Expect("Dispatcher: unknown event id (1800)");
    EXPECT_FALSE(Adapter::DeserializeAdapter(FromHex("08070000 00000000")));
}

TEST_F(WireFormatTest, AVehicleStateIsNineteenBytesOfTruncatedHalfFloats)
{
    // Half floats between 256 and 512 lie 0.25 apart, so 359.9 is cut to 359.75, where rounding
    // would give 360. The tiny negative number keeps just its sign, 0x8000. The last two fractions
    // travel as thousandths: 0.25 is stored as 250 and 1 as 1000. The 800 stays a whole number of
    // four bytes.
    const std::vector<uint8_t> bytes = FromHex("9F5D 0080 00BC 20030000 B05C 0000 D05B D063 01");
    EXPECT_EQ((HistoryItem{359.9f, -1e-9f, -1, 800, 300, 0, 0.25f, 1, true}.Serialize()), bytes);

    std::optional<HistoryItem> item = HistoryItem::Deserialize(bytes);
    ASSERT_TRUE(item);
    EXPECT_EQ(item->Turret, 359.75f);
    EXPECT_EQ(item->DmgAbsorp, 0.25f);
    EXPECT_EQ(item->Serialize(), bytes);

    ExpectShorterOnesRefused(bytes, HistoryItem::Deserialize);
    // 70,000 is beyond 65,504, the largest finite half float. Both values can be written, so it is
    // up to the reader to refuse them.
    for (float impossible : {NAN, 70'000.f})
        EXPECT_FALSE(HistoryItem::Deserialize(HistoryItem{.Turret = impossible}.Serialize()));
}

TEST_F(WireFormatTest, TheDisconnectAndCountryRecordsHaveTheirBytes)
{
    using Disconnect::PlayerDisconnectInfo, Matchmaking::RoomCountryInfo;
    // The high byte comes first in all three fields; 3FC00000 is 1.5.
    const std::vector<uint8_t> disconnect = FromHex("00000007 3FC00000 00000001");
    EXPECT_EQ(PlayerDisconnectInfo::Serialize({7, 1.5f, 1}), disconnect);
    EXPECT_EQ(PlayerDisconnectInfo::Serialize(*PlayerDisconnectInfo::Deserialize(disconnect)), disconnect);
    ExpectShorterOnesRefused(disconnect, PlayerDisconnectInfo::Deserialize);

    // The number of players has its high byte first, the length of the text its low byte.
    const std::vector<uint8_t> country = FromHex("0000000C 02000000 5255");
    EXPECT_EQ(RoomCountryInfo::Serialize({"RU", 12}), country);
    // An empty country still takes up two zero bytes after its length, so the record stays ten
    // bytes long.
    EXPECT_EQ(RoomCountryInfo::Serialize({"", 12}), FromHex("0000000C 00000000 0000"));
    EXPECT_EQ(RoomCountryInfo::Deserialize(country)->ToString(), "RoomCountryInfo (country='RU', players=12)");
    // Built from a record of 10 players and 2 more, which must give the same bytes as 12.
    EXPECT_EQ(RoomCountryInfo::Serialize(RoomCountryInfo(RoomCountryInfo("RU", 10), 2)), country);
    EXPECT_TRUE(RoomCountryInfo().IsShared());
    ExpectShorterOnesRefused(country, RoomCountryInfo::Deserialize);
}
