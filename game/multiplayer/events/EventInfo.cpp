/*
 * Converts event payloads to bytes, back from bytes and to text. A payload class lists its fields
 * once, in Fields, and a visitor writes, reads or prints them in that order. CommonDeserialize
 * picks the class by the range the event id falls in, creates it and lets the reader fill it. The
 * order of the visits and the byte orders passed along are therefore the wire format itself: a
 * change to them must reach both the sending and the receiving client.
 */
#include "game/interfaces/multiplayer/EventInfo.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/roomservice/RoomCodec.h"
#include "game/multiplayer/events/EventFields.h"
#include "game/multiplayer/events/WireBytes.h"

using namespace engine;

namespace KV
{
namespace
{
constexpr std::endian little = std::endian::little;
constexpr std::endian big = std::endian::big;

struct FieldWriter final : EventFields
{
    WireWriter to;

    void Int(std::string_view, int& value, std::endian order) override { to.Put(value, order); }
    void BoolAsByte(std::string_view, bool& value) override { to.PutByte(value); }
    void BoolAsInt(std::string_view, bool& value, std::endian order) override { to.Put(int(value), order); }
    void Double(double& value) override { to.Put(value, little); }
    void Text(std::string& value) override { to.PutText(value); }
    void Point(Vec3& value) override
    {
        for (float coordinate : {value.x, value.y, value.z})
            to.Put(coordinate, little);
    }
    void Objects(ValueList& values) override
    {
        // The list is built in a frame of its own and added only when the codec succeeds, so a
        // failure leaves no partial list in the payload.
        if (FrameWriter list; RoomCodec().Write(list, values))
            to.PutRaw(list.Bytes());
    }
};

struct FieldReader final : EventFields
{
    explicit FieldReader(std::span<const uint8_t> bytes) : from(bytes) {}
    WireReader from;

    void Int(std::string_view, int& value, std::endian order) override { value = from.Take<int>(order); }
    void BoolAsByte(std::string_view, bool& value) override { value = from.TakeByte() != 0; }
    void BoolAsInt(std::string_view, bool& value, std::endian order) override { value = from.Take<int>(order) != 0; }
    void Double(double& value) override { value = from.Take<double>(little); }
    void Text(std::string& value) override { value = from.TakeText(); }
    void Point(Vec3& value) override
    {
        for (float* coordinate : {&value.x, &value.y, &value.z})
            *coordinate = from.Take<float>(little);
    }
    void Objects(ValueList& values) override
    {
        // Takes everything that is left, so a list of objects has to be the last field of a
        // payload.
        FrameReader bytes(from.TakeRest());
        Value list = RoomCodec().Read(bytes);
        // The list has its own reader. Its failure must be passed to the outer one, the only one
        // CommonDeserialize asks.
        if (bytes.IsBad() || !list.Is<ValueList>())
            return from.Refuse();
        values = list.As<ValueList>();
    }
};

/// Only payloads that consist of ints and bools print their fields.
struct FieldPrinter final : EventFields
{
    std::vector<std::string> fields;
    // A single field of another kind clears this, and ToString then shows only the class name.
    bool isPrintable = true;

    void Int(std::string_view name, int& value, std::endian) override { Print(name, value); }
    void BoolAsByte(std::string_view name, bool& value) override { Print(name, value); }
    void BoolAsInt(std::string_view name, bool& value, std::endian) override { Print(name, value); }
    void Double(double&) override { isPrintable = false; }
    void Text(std::string&) override { isPrintable = false; }
    void Point(Vec3&) override { isPrintable = false; }
    void Objects(ValueList&) override { isPrintable = false; }

    void Print(std::string_view name, const Value& value) { fields.push_back(Format("{0} = {1}", name, value)); }
};

// Gives the functions for different payloads one common type, so that their pointers fit in a
// single table.
template<class Payload> Ref<EventInfo> NewPayload() { return New<Payload>(); }

struct PayloadRange
{
    // The last id belongs to the range, which starts right after the last id of the entry before.
    int lastId;
    Ref<EventInfo> (*make)();
};

// Must stay sorted by lastId, as the lookup is a binary search. Id 250 is above 199 and not above
// 299, so it gets EventInfo_II.
constexpr PayloadRange payloadRanges[] = {
    {9, NewPayload<EventInfo_I>},
    {99, NewPayload<EventInfo_SimpleEvent>},
    {199, NewPayload<EventInfo_I>},
    {299, NewPayload<EventInfo_II>},
    {399, NewPayload<EventInfo_IIV>},
    {499, NewPayload<EventInfo_IV>},
    {599, NewPayload<EventInfo_III>},
    {699, NewPayload<EventInfo_IIIV>},
    {799, NewPayload<EventInfo_S>},
    {899, NewPayload<EventInfo_IIII>},
    {999, NewPayload<EventInfo_B>},
    {1099, NewPayload<EventInfo_IID>},
    {1299, NewPayload<EventInfo_IB>},
    {1399, NewPayload<EventInfo_IIIIV>},
    {1499, NewPayload<EventInfo_BIIII>},
    {1699, NewPayload<EventInfo_U>},
    {1799, NewPayload<EventInfo_IIB>},
};
}

std::vector<uint8_t> EventInfo::Serialize() const
{
    FieldWriter writer;
    const_cast<EventInfo&>(*this).Fields(writer);   // the writer changes no field
    return writer.to.Take();
}

std::string EventInfo::ToString() const
{
    FieldPrinter printer;
    const_cast<EventInfo&>(*this).Fields(printer);
    std::string name = Class::Of(typeid(*this)).Name();
    // EventInfo_BIIII has only ints and a bool, yet it is shown by name alone, as is a payload
    // without fields.
    bool showsFields = printer.isPrintable && !printer.fields.empty() && !Is<EventInfo_BIIII>();
    return showsFields ? name + ": " + Join(printer.fields, ", ") : name;
}

Ref<EventInfo> EventInfo::CommonDeserialize(EventId id, std::span<const uint8_t> bytes)
{
    // Finds the first range whose last id is not below the given one. An id above 1799 has none,
    // which must be ruled out before the entry is used.
    auto range = std::ranges::lower_bound(payloadRanges, int(id), {}, &PayloadRange::lastId);
    if (range == std::end(payloadRanges))
    {
        Log::Error(Format("Dispatcher: unknown event id ({0})", int(id)));
        return {};
    }
    Ref<EventInfo> info = range->make();
    FieldReader reader(bytes);
    // The reader records failures instead of stopping, so the fields are visited to the end and
    // judged afterwards. A partly filled payload is never returned.
    info->Fields(reader);
    if (!reader.from.IsBad())
        return info;
    Log::Warning(Format("Dispatcher: malformed payload of event {0} ({1} bytes)", int(id), int(bytes.size())));
    return {};
}

void EventInfo_SimpleEvent::Fields(EventFields&) {}
// The byte order differs by payload. Ints are little-endian here, in the payloads with a vector
// and in EventInfo_BIIII, and big-endian in the others. Read in the wrong order, a 1 becomes
// 16777216.
void EventInfo_I::Fields(EventFields& fields) { fields.Ints(little, int1); }
void EventInfo_II::Fields(EventFields& fields) { fields.Ints(big, int1, int2); }
void EventInfo_III::Fields(EventFields& fields) { fields.Ints(big, int1, int2, int3); }
void EventInfo_IIII::Fields(EventFields& fields) { fields.Ints(big, int1, int2, int3, int4); }
void EventInfo_S::Fields(EventFields& fields) { fields.Text(str1); }
void EventInfo_B::Fields(EventFields& fields) { fields.BoolAsByte("bool1", bool1); }
void EventInfo_U::Fields(EventFields& fields) { fields.Objects(objects); }

void EventInfo_IV::Fields(EventFields& fields)
{
    fields.Ints(little, int1);
    fields.Point(vector);
}

void EventInfo_IIV::Fields(EventFields& fields)
{
    // Two ints and three floats of four bytes each make 20 bytes, all little-endian.
    fields.Ints(little, int1, int2);
    fields.Point(vector);
}

void EventInfo_IIIV::Fields(EventFields& fields)
{
    fields.Ints(little, int1, int2, int3);
    fields.Point(vector);
}

void EventInfo_IIIIV::Fields(EventFields& fields)
{
    fields.Ints(little, int1, int2, int3, int4);
    fields.Point(vector);
}

void EventInfo_IID::Fields(EventFields& fields)
{
    fields.Ints(big, int1, int2);
    // The double stays little-endian although the ints before it are big-endian.
    fields.Double(dbl1);
}

void EventInfo_IB::Fields(EventFields& fields)
{
    fields.Ints(big, int1);
    // The flag takes a whole int here, so the payload has 8 bytes.
    fields.BoolAsInt("bool1", bool1, big);
}

void EventInfo_IIB::Fields(EventFields& fields)
{
    fields.Ints(big, int1, int2);
    // Unlike in EventInfo_IB, the flag is a single byte, which makes 4 + 4 + 1 = 9 bytes.
    fields.BoolAsByte("bool1", bool1);
}

void EventInfo_BIIII::Fields(EventFields& fields)
{
    // The flag goes first and as an int, so the four numbers start at byte 4 and the payload has
    // 20 bytes.
    fields.BoolAsInt("bool1", bool1, little);
    fields.Ints(little, int1, int2, int3, int4);
}
}
