#pragma once

#include "game/interfaces/bots/IBotChooserUnit.h"

namespace KV
{
/// Draws one of the vehicles that the bot dispatcher offers, never one that the bot has driven in this battle.
class BotChooserUnitByClass final : public engine::Object, public virtual IBotChooserUnit
{
public:
    engine::Ref<IUnitBattle> ChooseUnit(BotController& bot) override;
};
}
