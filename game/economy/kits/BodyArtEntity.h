#pragma once

#include "game/data/consumables/ConsumableEntity.h"

namespace KV
{
/// What camouflages and decals share: a parameter that they don't change shows no change, whatever they replace.
class BodyArtEntity : public ConsumableEntity
{
public:
    std::vector<engine::Ref<IUIParameter>> UIParameters() const override;
    std::vector<engine::Ref<IUIParameter>> GetDamage(const IUnitHangar& vehicle) const override;

protected:
    virtual std::vector<engine::Ref<IUIParameter>> Absorption() const { return {}; }   // its line, if it has one
};
}
