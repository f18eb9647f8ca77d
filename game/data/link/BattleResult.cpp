/*
 * Reads the server's answer to an end report, keeping the battle's figures here and passing awards
 * and advertising data to their services. Missing figures become 0 or false.
 */
#include "game/data/link/BattleResult.h"

#include "game/core/json/AnswerReaders.h"
#include "game/core/json/JsonPrefs.h"
#include "game/interfaces/ads/AdsData.h"
#include "game/interfaces/ads/IAdvertisingController.h"
#include "game/interfaces/battle/IAwards.h"

using namespace engine;
using namespace KV;

namespace Http
{
void BattleResult::Load(const JsonPrefs& answer, IAwards& awards, IAdvertisingController& advertising)
{
    // Without a place this becomes 0, not the 100 that a new object starts with.
    place = answer.ValueInt("result/place", 0);
    isProperBattleEnd = answer.ValueBool("result/isProperBattleEnd", false);
    isEnoughPlayers = answer.ValueBool("result/isEnoughPlayers", false);
    // Passed on only if present, like the next three, so a missing award leaves the service's
    // earlier value in place.
    if (answer.Contains("result/award"))
        awards.SetLastServerAward(GetCurrencyValues(answer.Value("result/award")));
    if (answer.Contains("result/spend/ammo"))
        awards.SetLastServerAmmo(GetCurrencyValues(answer.Value("result/spend/ammo")));
    if (answer.Contains("result/spend/consumables"))
        awards.SetLastServerConsumed(GetCurrencyValues(answer.Value("result/spend/consumables")));
    if (answer.Contains("result/rating"))
        awards.SetLastServerRating(New<CurrencyValue>(CurrencyType::Rating, answer.ValueInt("result/rating", 0)));
    // Unlike the awards above, the clan fee and the doubled list are set each time, to 0 or empty
    // when missing.
    awards.SetLastServerClanFee(answer.ValueInt("result/clanFee", 0));
    std::vector<int> doubled;
    for (const Json& car : answer.ValueObjectList("result/doubled"))
        doubled.push_back(car.Int());
    awards.SetLastServerDoubled(std::move(doubled));
    if (answer.Contains("adsData"))
        advertising.SetAdvertisingData(New<AdsData>(answer.Value("adsData")));

    // Each pair joins a name under stats with the member that it fills. The first pair is written
    // out because the others take their type from it.
    for (auto [name, number] : {std::pair("silverBase", &silverBase), {"silverVIP", &silverVIP},
             {"experienceBase", &experienceBase}, {"experienceVIP", &experienceVIP}, {"shoots", &shoots},
             {"hits", &hits}, {"takenHits", &takenHits}, {"givenDamage", &givenDamage}, {"takenDamage", &takenDamage},
             {"frags", &frags}, {"deaths", &deaths}, {"maxKillsInARow", &maxKillsInARow}})
        *number = answer.ValueInt(std::string("stats/") + name, 0);
    mileage = answer.ValueFloat("stats/mileage", 0);
    isBattleAsVip = answer.ValueBool("stats/isBattleAsVip", false);
    isDoubleExp = answer.ValueBool("stats/isDoubleExp", false);
    isNewbie = answer.ValueBool("stats/isNewbie", false);
}
}
