#pragma once

#include <string_view>

namespace KV
{
/// Meets the fields of an event one after the other: to write them, to read them or to name them in a log line.
class EventFields
{
public:
    virtual ~EventFields() = default;
    virtual void Byte(std::string_view name, bool& value) = 0;   // 1 or 0
    virtual void Int(std::string_view name, int& value) = 0;
};
}
