/*
 * Copies the ID, name and respawn allowance of the bots at StepStart, while UsedUnits reads
 * through the kept reference and so shows later changes.
 */
#include "game/bots/population/BotChooserUnitVisualTest.h"

#include "engine/base/objects/Creatable.h"
#include "game/bots/population/BotDispatcher.h"
#include "game/interfaces/bots/BotController.h"
#include "game/interfaces/data/GameData.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(BotChooserUnitVisualTest)

const std::vector<int>& BotChooserUnitVisualTest::ChoosedUnitsOfBot::UsedUnits() const { return bot->UsedUnits(); }

void BotChooserUnitVisualTest::StepStart()
{
    // Probes consecutive IDs from the default one and skips those without a bot.
    for (int i = 0; i < GameData::options->maxBotCount; ++i)
        if (Ref<BotController> bot = BotDispatcher::Current()->GetBot(BotDispatcher::DEFAULT_BOT_ID + i))
            m_bots.push_back({bot->ID(), bot->Name(), bot->NumberOfAllowedRespawnsBot(), bot});
}
}
