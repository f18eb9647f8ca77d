#pragma once

#include "engine/scene/Component.h"
#include "game/interfaces/battle/IBonusPointsContainer.h"

namespace KV::Dustline
{
class BonusSpawnPoint;
class MapBonusPointSettings;

/// Holds the bonus points of a map. Each child of its object is a group; groups are numbered from 1.
class BonusPointsManager : public engine::Component, public virtual IBonusPointsContainer
{
public:
    const std::vector<engine::Ref<IBonusSpawnPoint>>& GetAllPointsForBots() const override { return m_pointsForBots; }

    void StepCreate() override;

protected:
    /// Numbers the points from 0, in the same order on every client.
    void ActivatePoints();

    virtual bool IsForBots(const BonusSpawnPoint& point) const = 0;
    virtual engine::Ref<MapBonusPointSettings> SettingsOf(const BonusSpawnPoint& point, int group) const = 0;

private:
    std::vector<std::vector<engine::Ref<BonusSpawnPoint>>> m_groups;
    std::vector<engine::Ref<IBonusSpawnPoint>> m_pointsForBots;
};
}
