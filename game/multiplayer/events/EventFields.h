#pragma once

#include "engine/base/Value.h"

#include <bit>

namespace KV
{
/// Visits the fields of an event's payload in wire order: to write them, to read them or to print them.
class EventFields
{
public:
    virtual ~EventFields() = default;

    virtual void Int(std::string_view name, int& value, std::endian order) = 0;
    virtual void BoolAsByte(std::string_view name, bool& value) = 0;
    virtual void BoolAsInt(std::string_view name, bool& value, std::endian order) = 0;
    virtual void Double(double& value) = 0;   // little-endian, as are the floats of a point
    virtual void Point(engine::Vec3& value) = 0;
    virtual void Text(std::string& value) = 0;
    virtual void Objects(engine::ValueList& values) = 0;   // one list of the room codec, up to the end of the bytes

    /// Visits "int1", "int2" and so on.
    template<class... More> void Ints(std::endian order, More&... values)
    {
        static constexpr std::string_view names[] = {"int1", "int2", "int3", "int4"};
        const std::string_view* name = names;
        (Int(*name++, values, order), ...);
    }
};
}
