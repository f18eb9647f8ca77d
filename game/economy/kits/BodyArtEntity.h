#pragma once

#include "game/data/consumables/ConsumableEntity.h"

namespace KV
{
/// Base of camouflages and decals. A parameter that they don't affect is listed without a change.
class BodyArtEntity : public ConsumableEntity
{
public:
    std::vector<engine::Ref<IUIParameter>> UIParameters() const override;
    std::vector<engine::Ref<IUIParameter>> GetDamage(const IUnitHangar& vehicle) const override;

protected:
    virtual std::vector<engine::Ref<IUIParameter>> Absorption() const { return {}; }   // the line for absorption
};
}
