/*
 * Converts a player's identity to spawn values and back, and holds the model that the rest of the
 * battle reads. Identity is given at construction, while team, vehicle and statistics arrive later
 * through setters. A vehicle's description comes either from the hangar when it is chosen or from
 * the unit that appears in battle, and both ways go through DescribeUnit. Statistics sit in a map
 * and in a list that share the same items, so both must change together.
 */
#include "game/multiplayer/players/PlayerData.h"

#include "game/core/bus/StaticContainer.h"
#include "game/interfaces/battle/IBattleController.h"
#include "game/interfaces/battle/statistics/PlayerStat.h"
#include "game/interfaces/battle/statistics/StatisticItem.h"
#include "game/interfaces/clans/Clan.h"
#include "game/interfaces/clans/IUIClanItem.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IUnitBattle.h"
#include "game/interfaces/data/IUnitHangar.h"
#include "game/interfaces/data/TankData.h"
#include "game/interfaces/data/link/Status.h"
#include "game/interfaces/multiplayer/Dispatcher.h"
#include "game/interfaces/multiplayer/IPlayerListController.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"
#include "game/multiplayer/events/ValueShape.h"

using namespace engine;

namespace KV
{
void PlayerIdentity::TakeBonusOf(const Clan& clan)
{
    if (!clan.IsMaintenanceActive())
        return;
    clanIsVip = clan.MaintenancePremium();
    // Without a current bonus the buff stays -1 and its level 0, even if the upkeep is paid.
    if (Ref<IUIClanItem> buff = clan.CurrentBonus())
    {
        clanBuff = buff->ID();
        clanBuffLevel = buff->Level();
    }
}

ValueList PlayerIdentity::ToSpawnValues() const
{
    // Order and types must match FromSpawnValues exactly. Rank and buff level travel as one byte
    // each, so a level of 256 would arrive as 0. The flags isVip, isBot and isMe aren't sent and
    // take their defaults on the other side.
    return {level, innerId, country, clanId, clanName, clanImage, uint8_t(clanRank), clanIsVip, clanBuff,
        uint8_t(clanBuffLevel)};
}

std::optional<PlayerIdentity> PlayerIdentity::FromSpawnValues(const ValueList& values)
{
    using Text = std::string;
    // All ten types are checked before the first As, and OnSpawned destroys the object when
    // nothing is returned.
    if (!BeginsWith<int, int, Text, int, Text, Text, uint8_t, bool, int, uint8_t>(values))
        return std::nullopt;
    // Id stays -1 and the name empty until the caller fills them in.
    return PlayerIdentity{
        .level = values[0].As<int>(),
        .innerId = values[1].As<int>(),
        .country = values[2].As<Text>(),
        .clanId = values[3].As<int>(),
        .clanName = values[4].As<Text>(),
        .clanImage = values[5].As<Text>(),
        .clanRank = ClanRank(values[6].As<uint8_t>()),
        .clanIsVip = values[7].As<bool>(),
        .clanBuff = values[8].As<int>(),
        .clanBuffLevel = values[9].As<uint8_t>(),
    };
}

void DescribeUnit(IUIPlayer& player, const IUnitHangar& unit)
{
    player.SetUnitName(unit.Name());
    player.SetUnitClass(unit.UnitClass());
    player.SetUnitLevel(unit.Level());
    player.SetUnitIsPremium(unit.IsPremium());
}

// Leaves the id at -1 and enters nothing into the statistics.
PlayerData::PlayerData(IMainData& mainData) : m_mainData(mainData) {}

PlayerData::PlayerData(IMainData& mainData, IBattleController& battleController, PlayerIdentity identity)
    : m_mainData(mainData),
      m_identity(std::move(identity))
{
    // Reads through the getters, because the parameter has already been moved into m_identity.
    // Team and vehicle are still -1 in this entry.
    battleController.GameStat().Add(
        ID(), New<PlayerStat>(ID(), m_team, PlayerLevel(), Name(), InnerID(), ClanName(), m_currentUnitId));
}

// The return value is qualified because plain Status names this method here.
Status PlayerData::Status() const { return KV::Status::Unlocked; }

bool PlayerData::IsMyKiller() const
{
    // The list controller takes itself out of the container when it is destroyed; from then on the
    // answer is false.
    auto players = StaticContainer::Get(StaticType::PlayerListController).As<IPlayerListController>();
    return players && players->MyKiller() == ID();
}

Ref<Sprite> PlayerData::ClanSprite() const { return NIMBOTools::LoadSprite(ClanImage()); }

Ref<Sprite> PlayerData::ClanRankSprite() const
{
    // A rank with the value 2 loads "ClanRank_2".
    return NIMBOTools::LoadSprite("ClanRank_" + std::to_string(int(Rank())));
}

void PlayerData::SetUnitData(Ref<TankData> data, Ref<IUnitHangar> hangarUnit)
{
    if (!data)
        return;
    // Whoever passes data must pass the hangar unit too, since it is dereferenced unchecked. The
    // vehicle id isn't stored here; that is SetUnit's part.
    DescribeUnit(*this, *hangarUnit);
    Dispatcher::Send(EventId::UnitSelected, EventInfo_II(ID(), data->unitId), EventTargetType::ToOthers);
}

// An empty unit drops the reference but keeps the last description. A unit without hangar data
// clears only the name, while class, level and premium flag stay.
void PlayerData::SetUnitBehavior(Ref<IUnitBehaviour> unit)
{
    m_unit = unit;
    if (!unit)
        return;
    if (Ref<IUnitHangar> hangarUnit = unit->Data().UnitBattle().As<IUnitHangar>())
        DescribeUnit(*this, *hangarUnit);
    else
        m_unitName.clear();
}

bool PlayerData::IsDestroyed() const { return m_unit && m_unit->IsDestroyed(); }

// WriteState sends this result, so the hangar's answer for the own player becomes the stored flag
// on the other clients.
bool PlayerData::HasCarsLeft() const { return IsMe() ? m_mainData->HasAliveUnits() : m_hasCarsLeft; }

int PlayerData::GetStatisticItem(StatisticParameter parameter, int defaultValue) const
{
    Ref<IUIStatItem> item = m_commonItems.Get(int(parameter));
    return item ? item->ValueInt() : defaultValue;
}

bool PlayerData::AddStatisticItem(StatisticParameter parameter, int value)
{
    // An existing item keeps its value. ChangeStatisticItem relies on the false to know that it
    // must update.
    if (m_commonItems.Has(int(parameter)))
        return false;
    Ref<StatisticItem> item = New<StatisticItem>(parameter, float(value), *m_mainData);
    m_commonItems.Set(int(parameter), item);
    m_statisticItems.push_back(item);
    return true;
}

void PlayerData::ChangeStatisticItem(StatisticParameter parameter, int value, bool replace)
{
    if (AddStatisticItem(parameter, value))
        return;
    // The cast holds because AddStatisticItem alone fills the map, and it stores StatisticItem
    // objects.
    Ref<StatisticItem> item = m_commonItems.At(int(parameter)).As<StatisticItem>();
    // With 2 stored and 3 passed, replacing gives 3 and adding gives 5. A parameter that was
    // missing has already been added with 3 above.
    item->SetValue(float(value) + (replace ? 0 : item->Value()));
}

void PlayerData::ClearStatistics()
{
    // If the map kept its items, AddStatisticItem would find them and never put them back into the
    // list.
    m_commonItems.Clear();
    m_statisticItems.clear();
}
}
