/*
 * Reacts to the end of a battle by opening the result window, and holds the calculations behind
 * the estimated award. StepStart connects the node both ways: statistics messages arrive in
 * Reaction, and the events sent from here reach the UI. Reaction shows the result first and clears
 * the server's answers afterwards, so these must be set before StatisticsCalculated arrives. The
 * estimate helpers read tables that come from the stored fields until LoadFromServer replaces
 * them.
 */
#include "game/battle/awards/Awards.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "game/core/bus/Message.h"
#include "game/core/json/AnswerReaders.h"
#include "game/core/json/Extract.h"
#include "game/interfaces/battle/BattleResult.h"
#include "game/interfaces/battle/IUIBattleResult.h"
#include "game/interfaces/battle/statistics/IStatisticItem.h"
#include "game/interfaces/battle/statistics/IUIStatItem.h"
#include "game/interfaces/chat/IMailBox.h"
#include "game/interfaces/data/DataKey.h"
#include "game/interfaces/data/DataType.h"
#include "game/interfaces/data/IDevelopmentData.h"
#include "game/interfaces/data/IGameData.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/IUnitHangar.h"
#include "game/interfaces/multiplayer/IUIPlayer.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/ui/RequestScoresType.h"
#include "game/interfaces/ui/VNPage.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(Awards)

namespace
{
// The ratios arrive in the same JSON form as currency amounts, so the currency reader is reused
// and its amounts are taken as factors.
OrderedMap<CurrencyType, float> RatiosByCurrency(const Json& list)
{
    OrderedMap<CurrencyType, float> ratios;
    for (const Ref<CurrencyValue>& ratio : GetCurrencyValues(list))
        ratios.Set(ratio->Type(), ratio->Amount().ToFloat());
    return ratios;
}

// True for the own player with at least one statistic other than 0. A battle in which the player
// achieved nothing therefore opens no result window.
bool IsMeWithResults(const Ref<IUIPlayer>& player)
{
    return player->IsMe() &&
        std::ranges::any_of(player->StatisticItems(), [](const Ref<IUIStatItem>& item) { return item->Value() != 0; });
}
}

void Awards::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("debug", m_debug)("awardCurrencies", m_awardCurrencies)("ratios", m_ratios);
    fields("currency", m_currencyRatios)("vip", m_vipRatios)("awards", m_storedAwards);
    // The parsed table isn't stored itself, so it has to be rebuilt from the JSON after reading.
    // On writing, m_awards stays as it is, and a table from the server doesn't flow back into
    // m_storedAwards.
    if (fields.IsReading())
        m_awards = GetAwardParametersFromList(m_storedAwards);
}

void Awards::StepStart()
{
    // Makes the UI a subscriber of this node, so that it receives the LayoutRequest events sent
    // below.
    AddSubscriber(m_ui.TheRef());
    m_statistics->AddSubscriber(*this);
}

// Returns an empty list when there is no answer, so the caller can't tell that from an empty
// answer; inside the class the optional is tested instead. The static list keeps the returned
// reference valid.
const IAwards::Values& Awards::LastServerAward() const
{
    static const Values none;
    return m_lastServerAward ? *m_lastServerAward : none;
}

void Awards::LoadFromServer(const Json& block)
{
    m_awards = GetAwardParametersFromList(block["awardParameters"]);
    // The list is emptied first because the loop appends; a second call would otherwise keep the
    // old weights next to the new ones.
    m_ratios.clear();
    // An entry without a "value" weighs 0 here, not the 0.3 that AwardRatio has by default.
    for (const Json& entry : block["awardRatios"].Items())
        m_ratios.push_back(
            {StatisticParameter(ExtractOrDefault(entry, "parameter", -1)), ExtractOrDefault(entry, "value", 0.f)});
    m_currencyRatios = RatiosByCurrency(block["currencyRatios"]);
    m_vipRatios = RatiosByCurrency(block["currencyVIPRatios"]);
}

std::vector<AwardParameter> Awards::GetAwardParametersFromList(const Json& list) const
{
    return AwardParameter::FromList(list);
}

// After a battle

void Awards::Reaction(Message message, Params& parameters)
{
    if (message != Message::StatisticsCalculated)
        return;
    Event(Message::LayoutRequest, {VNPage::Hangar});
    Ref<IUIBattleResult> summary = PickByValue<IUIBattleResult>(parameters);
    // Must run before the resets below, because CalculateResultParams reads the server's answers.
    if (m_profile->HangarTutorialCompleted() && !summary->Players().empty())
        ShowResult(PickByValue<IStatistics::Items>(parameters), *summary);

    // The answers belong to one battle. They are dropped even if no window was shown, since a
    // leftover award would make the next battle count as answered by the server.
    m_lastServerRating = nullptr;
    m_lastServerAward.reset();
    m_lastServerAmmo.clear();
    m_lastServerConsumed.clear();
    m_lastServerClanFee = 0;
    m_lastServerDoubled.clear();

    m_profile->CheckNews();   // the save has the totals that now include this battle
    m_profile->CheckTutorial(!summary->Players().empty() && summary->BattleResult() != BattleResult::Victory);
    m_profile->CheckRankUps();
    m_profile->CheckDaily();
    Tell(*m_statistics, Message::DataRequest, {DataType::UI, DataKey::GetScore, RequestScoresType::EndBattle});
    m_mailBox->CheckNotifications();
    // Runs after a victory only, and not for the one market named here.
    if (m_developmentData->Market() != "mailruGC" && summary->BattleResult() == BattleResult::Victory)
        m_profile->CheckRate();
}

void Awards::ShowResult(const IStatistics::Items& items, IUIBattleResult& summary)
{
    if (std::ranges::any_of(summary.Players(), IsMeWithResults))
    {
        // The summary has to be filled before the event, as the window receives a pointer to it.
        CalculateResultParams(items, summary);
        Event(Message::LayoutRequest, {KELWindow::BattleResult, &summary, m_battleID});
    }
    // Independent of the result window: the advertising request is also sent when the player had
    // no results.
    if (m_gameData->AdsIsEnabled())
        Event(Message::LayoutRequest, {KELWindow::AdvertisingModule});
    else
        Log::Info("HS: AdsIsEnabled False");
}

// The estimate

Awards::Amounts Awards::CalculateBasePoints(const IStatistics::Items& items)
{
    // The currencies are entered up front because the inner loop runs over this map. It decides
    // which currencies are estimated, and an award in any other currency is ignored.
    Amounts points;
    for (CurrencyType currency : m_awardCurrencies)
        points.Set(currency, 0);

    std::map<int, float> factors;   // by vehicle
    for (const Ref<IStatisticItem>& item : items)
    {
        Ref<IUnitHangar> vehicle = item->UnitID() == -1 ? nullptr : m_mainData->GetUnitHangar(item->UnitID());
        if (!vehicle)
            continue;
        // The factor is taken once per vehicle and remembered, because taking it changes the
        // vehicle. A second call for the next item of the same vehicle could already return the
        // factor for the following battle.
        if (!factors.contains(vehicle->ID()))
            factors[vehicle->ID()] = TakeExperienceFactor(*vehicle);
        const AwardParameter* award = FindAward(*vehicle, item->Parameter());
        if (!award)
            continue;
        for (auto& [currency, sum] : points)
        {
            Decimal earned = (*award)[currency] * Decimal(item->Value()) * Decimal(double(factors[vehicle->ID()]));
            sum += earned;
            if (m_debug)
                Log::Error(
                    Format("Base award [{0}][{1}][{2}] = {3}", vehicle->Name(), item->Parameter(), currency, earned));
        }
    }
    return points;
}

/// A vehicle's double experience counts for one battle. The game server decides which that is, and its answer has
/// shortened the list already; without one the battle's vehicles are taken off here.
float Awards::TakeExperienceFactor(IUnitHangar& vehicle)
{
    // Read before SetExpaFactor below: the old factor applies to the battle just ended, the new
    // one to the next.
    const float factor = vehicle.ExpaFactor();
    std::vector<int> doubled = m_profile->DoubleExpVehicles();
    // Works on a copy of the list and writes it back only if the vehicle was in it. With vehicles
    // 7 and 9 listed and 7 passed in, the profile gets a list with just 9, and the factor of 7
    // becomes 1.
    if (!m_lastServerAward && std::erase(doubled, vehicle.ID()) > 0)
        m_profile->ApplyProfileChanges(
            Json::Object({{"DoubleExpTavro", Json::List(std::vector<Json>(doubled.begin(), doubled.end()))}}));
    vehicle.SetExpaFactor(std::ranges::count(doubled, vehicle.ID()) > 0 ? 2 : 1);
    return factor;
}

/// A vehicle with an award table of its own doesn't use the common one.
const AwardParameter* Awards::FindAward(const IUnitHangar& vehicle, StatisticParameter parameter) const
{
    // There is no fallback to the common table for a parameter that the vehicle's own table lacks.
    if (!vehicle.AwardsDictionary().IsEmpty())
        return vehicle.AwardsDictionary().Find(parameter);
    // The returned pointer leads into m_awards and is invalid once LoadFromServer has replaced
    // that list.
    auto award = std::ranges::find(m_awards, parameter, &AwardParameter::ParameterType);
    return award == m_awards.end() ? nullptr : &*award;
}

// Searches from the back, so the last entry wins if a parameter is listed twice. A parameter
// without an entry weighs 0.
float Awards::RatioOf(StatisticParameter parameter) const
{
    auto ratio = std::ranges::find(m_ratios.rbegin(), m_ratios.rend(), parameter, &AwardRatio::Parameter);
    return ratio == m_ratios.rend() ? 0 : ratio->Value;
}

// Sums weight × value over the parameters and adds 1, so a battle without weighted statistics
// leaves the base points unchanged. A weight of 0.3 and a value of 2 give 0.6 and thus a ratio of
// 1.6.
double Awards::CalculateRatio(const IStatistics::Items& sums) const
{
    double ratio = 0;
    for (const Ref<IStatisticItem>& sum : sums)
    {
        // The outcome isn't part of this sum; EstimateAward applies the weight of Victories as a
        // factor of its own.
        if (sum->Parameter() == StatisticParameter::Victories || sum->Parameter() == StatisticParameter::Defeats)
            continue;
        double share = double(RatioOf(sum->Parameter())) * sum->Value();
        ratio += share;
        if (m_debug)
            Log::Warning(Format("{0}: {1}", sum->Parameter(), share));
    }
    if (m_debug)
        Log::Warning(Format("Summary Ratio: {0}", ratio));
    return ratio + 1;
}
}
