/*
 * Treats a missing dispatcher like an empty pool: both give null, which BotController::SelectUnit
 * passes on as -1.
 */
#include "game/bots/population/BotChooserUnitByClass.h"

#include "game/bots/population/BotDispatcher.h"
#include "game/core/tools/MiscTools.h"
#include "game/interfaces/bots/BotController.h"

using namespace engine;

namespace KV
{
Ref<IUnitBattle> BotChooserUnitByClass::ChooseUnit(BotController& bot)
{
    Ref<BotDispatcher> dispatcher = BotDispatcher::Current();
    BotUnitPool::Units candidates =
        dispatcher ? dispatcher->GetAccessiblesBotUnits(bot.UsedUnits()) : BotUnitPool::Units();
    return candidates.empty() ? nullptr : MiscTools::GetRandomItem(candidates);
}
}
