#pragma once

#include "engine/base/Value.h"
#include "game/ui/framework/core/VNController.h"

namespace KV
{
class IUIClanItem;

/// One level of a clan's bonus or consumable, with its standard and its premium effect.
class ItemLevelUpgrade final : public VNController
{
public:
    /// Returns a card's setup parameters: the level's number and its two effects.
    static engine::ValueList Of(const IUIClanItem& item, int level);

    void OnSetup(KELParams& param) override;
};
}
