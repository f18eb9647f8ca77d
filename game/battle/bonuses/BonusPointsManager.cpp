/*
 * Gathers the points of each child group at creation and later activates them with their group's
 * settings, so StepCreate must run before ActivatePoints.
 */
#include "game/battle/bonuses/BonusPointsManager.h"

#include "engine/scene/SceneObject.h"
#include "game/battle/bonuses/BonusSpawnPoint.h"

using namespace engine;

namespace KV::Dustline
{
void BonusPointsManager::StepCreate()
{
    for (const Ref<SceneObject>& group : Here().Children())
        for (const Ref<BonusSpawnPoint>& point :
            m_groups.emplace_back(group->AllBelow<BonusSpawnPoint>(Inactive::Skip)))
            if (IsForBots(*point))
                m_pointsForBots.push_back(point);
}

void BonusPointsManager::ActivatePoints()
{
    // Ids run on across groups: groups of 3 and 2 points get 0 to 2 and 3 to 4.
    int id = 0;
    for (size_t group = 0; group < m_groups.size(); ++group)
        for (const Ref<BonusSpawnPoint>& point : m_groups[group])
            point->Activate(SettingsOf(*point, int(group) + 1), id++);
}
}
