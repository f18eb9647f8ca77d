#pragma once

#include "game/battle/bonuses/BonusSpawnPoint.h"

namespace KV::Dustline::SpecialPoints
{
/// A bonus point whose bonus explodes: every vehicle near it gets the buff and is pushed away.
class BarrelPoint final : public BonusSpawnPoint
{
public:
    bool BlockForBots() const override { return true; }
    /// For authoring tools that turn a point into a barrel: copies the fields of another point on the same object.
    void Reset();

private:
    void CreateBonus() override;
    Units GetTargets(int playerId) const override;
    void ApplyLocalSpecialEffects(IUnitBehaviour& vehicle) override;
};
}
