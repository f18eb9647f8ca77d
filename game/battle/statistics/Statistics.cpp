/*
 * Collects what the player does in a battle as statistic items, and at its end merges them with
 * the battle's records into result lines and a summary. Messages drive it through Reaction:
 * loading a battle map clears the last battle, updates add items, the end of the battle takes in
 * result and records, and closing it adds the outcome and calculates again. For the hangar it
 * passes requests and answers on to the leaderboards and player cards, which send their own
 * messages through this component.
 */
#include "game/battle/statistics/Statistics.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/rooms/RoomClient.h"
#include "engine/scene/inject/Services.h"
#include "game/battle/statistics/Leaderboards.h"
#include "game/battle/statistics/PlayerCards.h"
#include "game/battle/statistics/StatisticItems.h"
#include "game/battle/statistics/StatisticsSummary.h"
#include "game/core/bus/Message.h"
#include "game/core/bus/PickByName.h"
#include "game/core/json/Extract.h"
#include "game/core/values/Clamper.h"
#include "game/interfaces/battle/statistics/PlayerStat.h"
#include "game/interfaces/battle/statistics/StatisticItemFactory.h"
#include "game/interfaces/data/DataKey.h"
#include "game/interfaces/data/DataType.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/ISceneManager.h"
#include "game/interfaces/data/link/IDataHandler.h"
#include "game/interfaces/data/maps/IMapEntity.h"
#include "game/interfaces/multiplayer/IPlayerListInfo.h"
#include "game/interfaces/multiplayer/IUIPlayer.h"
#include "game/interfaces/progression/ICondition.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/IUIStatistics.h"
#include "game/interfaces/ui/RequestScoresType.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(Statistics)

namespace
{
IStatistics::Items ItemsWhere(const IStatistics::Items& items, const std::function<bool(const IStatisticItem&)>& fits)
{
    IStatistics::Items found;
    std::ranges::copy_if(
        items, std::back_inserter(found), [&](const Ref<IStatisticItem>& item) { return fits(*item); });
    return found;
}
}

void Statistics::Fields(FieldList& fields)
{
    Component::Fields(fields);
    // Makes the debug switch and the choice and order of the own result lines configurable.
    fields("debug", m_debug)("parametersInBattleResult", m_parametersInBattleResult);
}

void Statistics::StepCreate()
{
    // The leaderboards come first because the player cards hold a reference to them. Both exist
    // before StepStart subscribes, so no message can find them missing.
    m_leaderboards = Services::Project().Make<Leaderboards>(*this);
    m_playerCards = Services::Project().Make<PlayerCards>(*this, *m_leaderboards);
}

void Statistics::StepStart()
{
    m_sceneManager->AddSubscriber(*this);
    m_dataHandler->AddSubscriber(*this);
    m_ui->AddSubscriber(*this);
    // The links to the data handler and the interface go both ways: this component hears them, and
    // they hear what it sends.
    AddSubscriber(m_dataHandler.TheRef());
    AddSubscriber(m_ui.TheRef());
}

void Statistics::Reaction(Message message, Params& parameters)
{
    switch (message)
    {
    case Message::LoadMapComplete:
        // Other maps, such as the hangar, leave the last battle's items and result in place.
        if (PickByValue<IMapEntity>(parameters)->IsBattle())
            ForgetLastBattle();
        return;
    case Message::UnitBattleSelected:
        // The room's actor number is the key under which the player's own record is sought in
        // m_statistics.
        m_playerID = m_rooms->Me().actor;
        return;
    case Message::UnitBattleGot:
        // Set before MakeItem, which puts this id at the head of the new item's values.
        m_selectedUnitId = PickByName<Message::UnitBattleGot, int>(parameters, "unitId");
        // Goes straight into the summary, without the redirect that RecordUpdate sends.
        return m_summaryStats.push_back(MakeItem({StatisticParameter::Spawns, 1.f}));
    case Message::StatisticUpdate:
        return RecordUpdate(parameters);
    case Message::PrepareToEndBattle:
        // Result and records must both be in place before Calculate, which reads them.
        m_lastBattleResult = PickByValue<BattleResult>(parameters);
        CopyRecords(parameters);
        return Calculate();
    case Message::ToHangar:
        return CopyRecords(parameters);
    case Message::BattleResult:
        return CloseBattle();
    case Message::DataRequest:
        return OnRequest(parameters);
    case Message::DataResponse:
        return OnResponse(parameters);
    default:
        return;
    }
}

// The items of a battle

Ref<IStatisticItem> Statistics::MakeItem(const Params& update) const
{
    StatisticParameter parameter = PickByValue<StatisticParameter>(update);
    // Shots and kills count as 1 whatever numbers the update carries; a Damage update with 250
    // keeps 250 as its value.
    bool isCounted = parameter == StatisticParameter::Shots || parameter == StatisticParameter::Kills;
    // The items read the numbers of an update in the order in which they come, behind the unit id.
    ValueList values{m_selectedUnitId, isCounted ? 1.f : PickByValue<float>(update)};
    // The whole update follows the two leading values, so that the kinds can still find extras
    // such as the shell, the victim or the debuffs.
    values.insert(values.end(), update.begin(), update.end());
    return StatisticItemFactory(*m_mainData).Create(parameter, values);
}

void Statistics::RecordUpdate(const Params& update)
{
    Ref<IStatisticItem> item = MakeItem(update);
    // Listeners get every item, including the hits that the next lines keep out of the summary.
    Event(Message::StatisticsRedirect, {item});
    Ref<StatisticItemHit> hit = item.As<StatisticItemHit>();
    // Items that are not hits always pass, as the cast leaves the reference empty for them.
    if (!hit || std::ranges::count(hit->Debuffs, Setting::DamageBarrel) == 0)
        m_summaryStats.push_back(item);
}

// Adds up values per parameter, or per unit and parameter. Damage of 100 by unit 3 and 50 by unit
// 4 gives one item of 150, or with byUnit two items of 100 and 50. The sums stand in the order in
// which their groups first appear, and the given items are not changed.
IStatistics::Items Statistics::Sums(const Items& items, bool byUnit) const
{
    std::map<std::pair<int, StatisticParameter>, Ref<StatisticItem>> groups;
    Items sums;
    for (const Ref<IStatisticItem>& item : items)
    {
        // The shared id -1 puts all units into one group per parameter.
        int unitId = byUnit ? item->UnitID() : -1;
        // A new key starts with an empty reference. Once filled, map and list refer to the same
        // item, so adding through the map also updates the list.
        Ref<StatisticItem>& sum = groups[{unitId, item->Parameter()}];
        if (!sum)
        {
            sum = New<StatisticItem>(item->Parameter(), 0.f, *m_mainData);
            sum->SetUnitID(unitId);
            sums.push_back(sum);
        }
        sum->SetValue(sum->Value() + item->Value());
    }
    return sums;
}

IStatistics::Items Statistics::SummStatByParameter(const Items& items) const { return Sums(items, false); }
IStatistics::Items Statistics::SummStatByUnitID(const Items& items) const { return Sums(items, true); }

Ref<IStatisticItem> Statistics::GetStatByParameter(StatisticParameter parameter) const
{
    Items sums = SummStatByParameter(GetStatByParameter(m_summaryStats, parameter));
    // After the filter there is at most one group, so the first sum is the whole. Without items a
    // zero item is returned, and callers need no null check.
    return sums.empty() ? New<StatisticItem>(parameter, 0.f, *m_mainData) : sums[0];
}

IStatistics::Items Statistics::GetStatByParameter(const Items& items, StatisticParameter parameter) const
{
    return ItemsWhere(items, [&](const IStatisticItem& item) { return item.Parameter() == parameter; });
}

IStatistics::Items Statistics::GetStatByUnitID(const Items& items, int unitID) const
{
    return ItemsWhere(items, [&](const IStatisticItem& item) { return item.UnitID() == unitID; });
}

Ref<Clamper> Statistics::GetProgress(const ICondition& condition) const
{
    Items items = GetStatByParameter(m_summaryStats, condition.Parameter());
    return New<Clamper>(0.f, items.empty() ? 0 : items[0]->Value(), float(condition.Value()));
}

/// A battle can fail before it begins. It then ends without a result, and must not repeat the last one's.
void Statistics::ForgetLastBattle()
{
    m_summaryStats.clear();
    m_lastBattleResult = BattleResult::None;
    // Taken at the start, so that a change of the VIP state during the battle does not alter its
    // summary.
    m_beganWithPremium = m_profile->IsVip();
}

// The end of a battle

void Statistics::CopyRecords(const Params& parameters)
{
    using Records = OrderedMap<int, Ref<PlayerStat>>;
    if (m_debug)
        Log::Info(Format("Stat To Hangar: stats - {0}", int(m_statistics.Count())));
    // A message without records leaves the earlier ones standing, so nothing is lost between the
    // end of the battle and the hangar.
    if (Holds<Records>(parameters))
        m_statistics = PickByValue<Records>(parameters);
    if (m_debug)
        for (const auto& [playerId, record] : m_statistics)
            Log::Info(record->ToString());
}

/// Writes the own result lines into the player list: first those with a value in this battle, then the others. Kills,
/// deaths and damage are those of the battle's records, for everybody, as in the score and in the profile's totals. The
/// own items also count hits on a car that was wrecked a moment before.
void Statistics::Calculate()
{
    if (m_debug)
        Log::Info(Format("Stats is not null: {0}, me: {1}", int(m_statistics.Count()), m_playerID));
    IPlayerListInfo& players = m_mainData->PlayerListInfo();
    // The own lines need both a record under the player's id and an entry in the player list;
    // otherwise they are left out and the rest goes on.
    if (Ref<IUIPlayer> me = m_statistics.Has(m_playerID) ? players.GetPlayer(m_playerID) : nullptr)
    {
        // A copy, because the partition below would otherwise change the configured order for
        // later battles.
        std::vector<StatisticParameter> lines = m_parametersInBattleResult;
        // Stable, so both groups keep the configured order. With Damage, Capture and Kills
        // configured and no capture made, the lines become Damage, Kills, Capture. What counts is
        // whether an item exists, even one of value 0.
        std::ranges::stable_partition(
            lines, [&](StatisticParameter line) { return !GetStatByParameter(m_summaryStats, line).empty(); });
        // Calculate runs at the end of the battle and again when it is closed, so the lines of the
        // first run have to go.
        me->ClearStatistics();
        for (StatisticParameter line : lines)
            me->ChangeStatisticItem(line, Cut(GetStatByParameter(line)->Value()), true);
    }
    // Comes after the own lines so that the records have the last word on the counters both hold.
    // Players without a record are passed over.
    for (const Ref<IUIPlayer>& player : players.PlayersData())
        if (m_statistics.Has(player->ID()))
            for (const auto& [line, value] : m_statistics.At(player->ID())->Stats())
                player->ChangeStatisticItem(line, value, true);
    // Made last, because it is given the players whose lines were just written.
    m_calculatedBattleStatistics =
        Services::Active().Make<StatisticsSummary>(m_lastBattleResult, players.PlayersData(), m_beganWithPremium);
}

void Statistics::CloseBattle()
{
    bool isVictory = m_lastBattleResult == BattleResult::Victory;
    // Any result other than Victory is recorded as a defeat, including None.
    RecordUpdate({isVictory ? StatisticParameter::Victories : StatisticParameter::Defeats, 1.f});
    RecordUpdate({StatisticParameter::Battles, 1.f});
    // Repeated so that the outcome items just recorded are counted too, before the results are
    // announced.
    Calculate();
    Event(Message::StatisticsCalculated, {m_lastBattleResult, m_summaryStats, m_calculatedBattleStatistics});
}

// For the hangar

void Statistics::OnRequest(const Params& parameters)
{
    // Leaderboards and PlayerCards send the same message with DataType::Server; only what the
    // interface asks for is turned into such a request here.
    if (PickByValue<DataType>(parameters) != DataType::UI)
        return;
    DataKey key = PickByValue<DataKey>(parameters);
    if (key == DataKey::GetScore)
        m_leaderboards->Request(PickByValue<RequestScoresType>(parameters));
    else if (key == DataKey::PlayerStat)
        m_playerCards->Request(PickByValue<int>(parameters));
}

void Statistics::OnResponse(const Params& parameters)
{
    // Counterpart of OnRequest: the key that chose the helper for the question also chooses it for
    // the answer.
    if (PickByValue<DataType>(parameters) != DataType::Server)
        return;
    DataKey key = PickByValue<DataKey>(parameters);
    if (key == DataKey::GetScore)
        m_leaderboards->OnAnswer(PickByValue<Json>(parameters), PickByValue<bool>(parameters));
    else if (key == DataKey::PlayerStat)
        m_playerCards->OnAnswer(PickByValue<Json>(parameters), PickByValue<bool>(parameters));
}

Ref<IUIRatings> Statistics::GetRatings(RatingArea area, RatingPeriod period) const
{
    return m_leaderboards->Board(area, period);
}

Ref<IUIRatingsPlaces> Statistics::GetRatingsPlaces() const { return m_leaderboards->Places(); }

Ref<IUIStatistics> Statistics::CommonPlayerStatistics() const { return m_playerCards->Last(); }
}
