/*
 * Joins the catalogue of productions with the player's records to give the screens prices, times
 * and a button state. ProductData makes one Productions per entry, and that makes a mine, a buff
 * or a consumable according to the entry's type. Each of these finds the player's record by the
 * production's id. Button states are worked out once, during construction, against the corrected
 * current time, so they do not move on as time passes; a fresh catalogue is needed for that.
 */
#include "game/interfaces/economy/ProductData.h"
#include "engine/base/Log.h"
#include "engine/base/text/Json.h"
#include "game/core/json/Extract.h"
#include "game/core/values/Clamper.h"
#include "game/core/values/Currency.h"
#include "game/core/values/CurrencyValue.h"
#include "game/core/values/Setting.h"
#include "game/core/values/Settings.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/IDataContainer.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/UnitsDB.h"
#include "game/interfaces/data/consumables/IUIConsumable.h"
#include "game/interfaces/economy/Buff.h"
#include "game/interfaces/economy/Consumable.h"
#include "game/interfaces/economy/CurrencyMine.h"
#include "game/interfaces/economy/GlobalMapTypeButton.h"
#include "game/interfaces/economy/GlobalMapTypeProduct.h"
#include "game/interfaces/economy/Productions.h"

using namespace engine;

namespace KV
{
// The production catalogue of the options, joined with the player's progress

namespace
{
/// Null when the player has never started this production.
Json ProgressOf(const IProfile& profile, int id)
{
    // The first record with the id wins; any later duplicate is ignored.
    for (const Json& record : profile.IndividualProduct())
        if (ExtractOrDefault(record, "id", 0) == id)
            return record;
    // Fields read from this null take their defaults, so the times of a production never started
    // are 0.
    return {};
}

int64_t WholeIn(const Json& entry, const char* key) { return ExtractOrDefault(entry, key, int64_t(0)); }

// The current time loses its fraction and the test is strict: at 1000.9 a time of 1001 is ahead,
// 1000 is not.
bool IsAhead(int64_t time) { return time > int64_t(GameData::CorrectedCurrentTimeStamp()); }
}

ProductData::ProductData(const Json& catalogue, IDataContainer& dataContainer, IProfile& profile,
    const std::vector<Ref<IUIConsumable>>& consumables)
    : productDataObj(catalogue)
{
    // Keeps the order of the catalogue. An entry that makes Productions throw ends the whole
    // construction.
    for (const Json& entry : catalogue.Items())
        m_productions.push_back(New<Productions>(entry, dataContainer, profile, consumables));
}

Productions::Productions(const Json& entry, IDataContainer& dataContainer, IProfile& profile,
    const std::vector<Ref<IUIConsumable>>& consumables)
    : TypeProduct(ExtractOrDefault(entry, "type", GlobalMapTypeProduct::None)),
      SubTypeProduct(ExtractOrDefault(entry, "clientName", "")),
      Id(ExtractOrDefault(entry, "id", 0))
{
    if (!entry.IsObject())
        throw std::invalid_argument("a production is no object: " + entry.Write());
    // At most one of the three references gets set. An unknown type logs an error and leaves them
    // unset, yet the production stays in the list, so users have to test them.
    if (TypeProduct == GlobalMapTypeProduct::currencyMine)
        currencyMine = New<CurrencyMine>(entry, Id, profile);
    else if (TypeProduct == GlobalMapTypeProduct::buyingBuff)
        buff = New<Buff>(entry, Id, dataContainer, profile);
    else if (TypeProduct == GlobalMapTypeProduct::buyingConsumable)
        exchangeCons = New<Consumable>(entry, Id, consumables, profile);
    else
        Log::Error("<type> указан не верно");
}

Buff::Buff(const Json& entry, int id, IDataContainer& dataContainer, IProfile& profile)
    : TimeOut(WholeIn(entry, "timeout")),
      TimeWork(WholeIn(entry, "duration")),
      CoolDown(WholeIn(ProgressOf(profile, id), "cooldown")),
      DeathTime(WholeIn(ProgressOf(profile, id), "deathTime")),
      buffId(ExtractOrDefault(entry, "buffId", 0))
{
    for (const Json& row : entry["descriptionRows"].Items())
        Localisations.Set(ExtractOrDefault(row, "key", ""), ExtractOrDefault(row, "value", 0.f));

    const UnitsDB::IBuff& effect = dataContainer.GetBuff(buffId);
    iconBuff = effect.IconHangar();
    TypeBuff = effect.Type();
    VipSetting = effect.GetVipSettings(0, true);
    // The VIP settings come second so that they override the basic ones for a VIP: maxima of 60
    // and then 90 give a Duration of 90. A setting missing from the second keeps the first value,
    // and null settings are skipped.
    for (const Ref<Settings>& settings : {effect.GetSpecificSettings(0, false), profile.IsVip() ? VipSetting : nullptr})
    {
        if (Ref<Clamper> duration = settings ? settings->TryGetValue(Setting::Duration) : nullptr)
            Duration = int64_t(duration->Max());
        // Turns a share into a percentage: a maximum of 0.25 gives 25.
        if (Ref<Clamper> strength = settings ? settings->TryGetValue(TypeBuff) : nullptr)
            CountBuff = strength->Max() * 100;
    }
    // The price is the unlock cost of the buff's first level, not a part of the catalogue entry as
    // it is for a consumable.
    Currency& cost = effect.Levels().at(0)->UnlockCost();
    FirstPrice = cost.Expa();
    SecondPrice = cost.Gold();
    ThirdPrice = cost.Silver();

    // At time 1000, a CoolDown of 1500 is busy whatever DeathTime says. With a CoolDown of 900, a
    // DeathTime of 0 or 1100 is still busy, while 950 frees the button. A CoolDown of 0 is always
    // free.
    const bool isBusy = CoolDown != 0 && (IsAhead(CoolDown) || DeathTime == 0 || IsAhead(DeathTime));
    TypeButton = isBusy ? GlobalMapTypeButton::Expect : GlobalMapTypeButton::Exchange;
}

Consumable::Consumable(const Json& entry, int id, const std::vector<Ref<IUIConsumable>>& consumables, IProfile& profile)
    : FirstPrice(WholeIn(entry, "exp")),
      SecondPrice(WholeIn(entry, "gold")),
      ThirdPrice(WholeIn(entry, "silver")),
      Hours(ExtractOrDefault(entry, "duration", 0)),
      Procent(ExtractOrDefault(entry["ammunition"], "value", 0)),
      TypeAmmun(ExtractOrDefault(entry["ammunition"], "currency", "")),
      ammun(entry["ammunition"]),
      CountAmmun(ExtractOrDefault(entry, "amount", 0)),
      startTimeReceipt(WholeIn(ProgressOf(profile, id), "startTimeReceipt")),
      ConsumId(ExtractOrDefault(entry, "consumableId", 0)),
      money(entry["award"].IsObject() ? New<CurrencyValue>(entry["award"]) : nullptr)
{
    constexpr int silverShells = 1, goldShells = 2;
    // An ammunition entry names its consumable by currency, which replaces the id read from
    // "consumableId": "silver" gives 1, any other currency 2.
    if (ammun.IsObject())
        ConsumId = TypeAmmun == "silver" ? silverShells : goldShells;
    // Runs to the end of the list, so among several with this id the last one is kept.
    for (const Ref<IUIConsumable>& known : consumables)
        if (known->ID() == ConsumId)
            consumable = known;
    // At time 1000, a startTimeReceipt of 0 offers the exchange, 1500 means waiting, and 1000 or
    // less lets the player take the goods.
    TypeButton = startTimeReceipt == 0 ? GlobalMapTypeButton::Exchange
        : IsAhead(startTimeReceipt)    ? GlobalMapTypeButton::Expect
                                       : GlobalMapTypeButton::Take;
}

// TypeButton is computed from DeathTime, and members are initialised in the order the class
// declares them, so DeathTime has to be declared before TypeButton. A mine never started has a
// DeathTime of 0 and thus shows Exchange.
CurrencyMine::CurrencyMine(const Json& entry, int id, IProfile& profile)
    : Income(ExtractOrDefault(entry["award"], "value", 0)),
      Days(ExtractOrDefault(entry, "duration", 0)),
      Type(ExtractOrDefault(entry["award"], "currency", "")),
      Innap(ExtractOrDefault(entry, "innapId", "")),
      DeathTime(WholeIn(ProgressOf(profile, id), "deathTime")),
      LastGetTime(WholeIn(ProgressOf(profile, id), "lastGetTime")),
      TypeButton(IsAhead(DeathTime) ? GlobalMapTypeButton::Expect : GlobalMapTypeButton::Exchange),
      price(entry["award"])
{
}
}
