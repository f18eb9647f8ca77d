#pragma once

#include <string>

namespace engine
{
class FieldList;

/// The size of the agents that a navigation mesh is built for, in metres and degrees.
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
