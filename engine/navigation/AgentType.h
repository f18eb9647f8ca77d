#pragma once

#include <string>

namespace engine
{
class FieldList;

/// Who walks or drives on a navigation mesh. Metres and degrees.
struct AgentType
{
    int Id = 0;
    std::string Name;
    float Radius = 0.5f;
    float Height = 2;
    float Slope = 45;   // the steepest that it climbs
    float Step = 0.4f;   // the highest

    void Fields(FieldList& fields);
    bool operator==(const AgentType&) const = default;
};
}
