/*
 * Works out from the server's times whether a production can be bought, has to wait or can be
 * taken. Of looks at a mine first, then at an exchange that was ordered, then at a bonus; whatever
 * is left gets the default state Exchange. Now does the same with the corrected clock.
 */
#include "game/ui/hangar/production/ProductionPhase.h"

#include "game/interfaces/data/GameData.h"
#include "game/interfaces/economy/Buff.h"
#include "game/interfaces/economy/Consumable.h"
#include "game/interfaces/economy/CurrencyMine.h"
#include "game/interfaces/economy/Productions.h"

using namespace engine;

namespace KV
{
namespace
{
constexpr ProductionPhase readyToTake{GlobalMapTypeButton::Take};

/// A mine pays once in each period of its time.
ProductionPhase PhaseOfMine(const CurrencyMine& mine, int64_t period, int64_t now)
{
    if (mine.DeathTime <= now)
        return {};
    // Payments keep to a grid counted from the start, so a late collection doesn't shift the next
    // one. With start 1000, period 100 and LastGetTime 1250, next is 1000 + (2 + 1) * 100 = 1300.
    // The period must not be zero.
    const int64_t start = mine.DeathTime - mine.Days;
    const int64_t next = start + ((mine.LastGetTime - start) / period + 1) * period;
    // A LastGetTime of zero means that nothing was collected yet, so the first payment is ready at
    // once.
    if (mine.LastGetTime == 0 || next <= now)
        return readyToTake;
    // The end of the mine cuts the last wait short.
    return {GlobalMapTypeButton::Expect, "UI_ItemProduction_Cooldown", std::min(next, mine.DeathTime) - now, period};
}
}

ProductionPhase ProductionPhase::Of(const Productions& production, int64_t now)
{
    constexpr GlobalMapTypeButton waiting = GlobalMapTypeButton::Expect;
    if (production.currencyMine)
        return PhaseOfMine(*production.currencyMine, production.GapBetweenTakeReward, now);
    // In spite of its name, startTimeReceipt is the time when the goods are ready; zero means that
    // nothing is ordered.
    if (Ref<Consumable> exchange = production.exchangeCons; exchange && exchange->startTimeReceipt != 0)
    {
        const int64_t left = exchange->startTimeReceipt - now;
        return left > 0 ? ProductionPhase{waiting, "UI_ItemProduction_Expect", left, exchange->Hours} : readyToTake;
    }
    Ref<Buff> buff = production.buff;
    // CoolDown ends the effect and DeathTime the pause after it, so the effect has to be tested
    // first.
    if (buff && buff->CoolDown > now)
        return {waiting, "UI_ItemProduction_Active", buff->CoolDown - now, buff->TimeWork};
    if (buff && buff->DeathTime > now)
        return {waiting, "UI_ItemProduction_Cooldown", buff->DeathTime - now, buff->TimeOut};
    return {};
}

ProductionPhase ProductionPhase::Now(const Productions& production)
{
    return Of(production, int64_t(GameData::CorrectedCurrentTimeStamp()));
}
}
