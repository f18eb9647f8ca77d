/*
 * Finds navigation agent types by name among those the engine lists.
 */
#include "game/bots/movement/NavMeshHelper.h"

#include "engine/base/Log.h"
#include "engine/navigation/NavMesh.h"

using namespace engine;

namespace Navigation::NavMeshHelper
{
int GetAgentTypeID(const std::string& nameAgentType)
{
    // The first type whose name matches exactly wins, so upper and lower case matter.
    for (int i = 0; i < NavMesh::AgentTypeCount(); ++i)
        if (AgentType type = NavMesh::AgentTypeAt(i); type.Name == nameAgentType)
            return type.Id;
    Log::Error("Не удалось найти тип NavMesh агента с именем " + nameAgentType);
    return 0;
}

AgentType GetAgentTypeSettings(const std::string& nameAgentType)
{
    return NavMesh::AgentTypeAt(GetAgentTypeID(nameAgentType));
}
}
