#pragma once

#include "engine/navigation/AgentType.h"

namespace Navigation::NavMeshHelper
{
/// Logs an error and returns 0 for a name that the scene's navigation settings lack.
int GetAgentTypeID(const std::string& nameAgentType);
engine::AgentType GetAgentTypeSettings(const std::string& nameAgentType);
}
