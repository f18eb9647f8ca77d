#pragma once

#include "engine/base/Value.h"
#include "game/interfaces/clans/ClanRank.h"
#include "game/interfaces/data/UnitClass.h"
#include "game/interfaces/multiplayer/IUIPlayer.h"

namespace KV
{
class Clan;
class IBattleController;
class IMainData;
class PlayerStat;

/// Who a player of the battle is.
struct PlayerIdentity
{
    int id = -1;   // the actor id of a human, the own id of a bot
    std::string name;
    int level = 0;
    int innerId = 0;
    std::string country;
    int clanId = -1;
    std::string clanName;
    std::string clanImage;
    ClanRank clanRank = ClanRank::None;
    bool clanIsVip = false;
    int clanBuff = -1;
    int clanBuffLevel = 0;
    bool isVip = false;
    bool isBot = false;
    bool isMe = false;

    /// Takes the clan's buff and its premium state, if its upkeep is paid.
    void TakeBonusOf(const Clan& clan);
    /// The values with which a human's player object is spawned. Id and name are not among them.
    engine::ValueList ToSpawnValues() const;
    static std::optional<PlayerIdentity> FromSpawnValues(const engine::ValueList& values);
};

/// One player of the battle, human or bot, as the rest of the game sees it.
class PlayerData final : public engine::Object, public virtual IUIPlayer
{
public:
    explicit PlayerData(IMainData& mainData);
    /// Also enters the player into the battle's statistics.
    PlayerData(IMainData& mainData, IBattleController& battleController, PlayerIdentity identity);

    int ID() const override { return m_identity.id; }
    std::string Name() const override { return m_identity.name; }
    engine::Ref<engine::Sprite> Sprite() const override { return m_sprite; }
    void SetSprite(engine::Ref<engine::Sprite> sprite) { m_sprite = sprite; }
    KV::Status Status() const override;

    bool IsMe() const override { return m_identity.isMe; }
    bool IsMyKiller() const override;
    bool IsVip() const { return m_identity.isVip; }
    int InnerID() const override { return m_identity.innerId; }
    void SetInnerID(int id) override { m_identity.innerId = id; }
    bool IsBot() const override { return m_identity.isBot; }
    void SetIsBot(bool value) override { m_identity.isBot = value; }
    bool IsLeave() const override { return m_isLeave; }
    void SetIsLeave(bool value) override { m_isLeave = value; }
    int Team() const override { return m_team; }
    void SetTeam(int team) override { m_team = team; }
    std::string Country() const override { return m_identity.country; }
    void SetCountry(std::string code) override { m_identity.country = std::move(code); }
    int PlayerLevel() const override { return m_identity.level; }
    void SetPlayerLevel(int level) override { m_identity.level = level; }

    bool HasClan() const override { return !m_identity.clanName.empty(); }
    int ClanID() const override { return m_identity.clanId; }
    std::string ClanName() const override { return m_identity.clanName; }
    std::string ClanImage() const override { return m_identity.clanImage; }
    bool ClanIsVip() const override { return m_identity.clanIsVip; }
    int ClanBuff() const override { return m_identity.clanBuff; }
    int ClanBuffLevel() const override { return m_identity.clanBuffLevel; }
    ClanRank Rank() const override { return m_identity.clanRank; }
    engine::Ref<engine::Sprite> ClanSprite() const override;
    engine::Ref<engine::Sprite> ClanRankSprite() const override;

    int CurrentUnitID() const override { return m_currentUnitId; }
    void SetUnit(int id) override { m_currentUnitId = id; }
    std::string UnitName() const override { return m_unitName; }
    void SetUnitName(std::string name) override { m_unitName = std::move(name); }
    KV::UnitClass UnitClass() const override { return m_unitClass; }
    void SetUnitClass(KV::UnitClass unitClass) override { m_unitClass = unitClass; }
    int UnitLevel() const override { return m_unitLevel; }
    void SetUnitLevel(int level) override { m_unitLevel = level; }
    bool UnitIsPremium() const override { return m_unitIsPremium; }
    void SetUnitIsPremium(bool value) override { m_unitIsPremium = value; }
    /// Also tells the other clients of the choice.
    void SetUnitData(engine::Ref<TankData> data, engine::Ref<IUnitHangar> hangarUnit) override;
    engine::Ref<IUnitBehaviour> CurrentUnit() const override { return m_unit; }
    void SetUnitBehavior(engine::Ref<IUnitBehaviour> unit) override;
    bool IsDestroyed() const override;
    bool HasCarsLeft() const override;
    void SetHasCarsLeft(bool value) override { m_hasCarsLeft = value; }

    const engine::OrderedMap<int, engine::Ref<IUIStatItem>>& CommonItems() const override { return m_commonItems; }
    const std::vector<engine::Ref<IUIStatItem>>& StatisticItems() const override { return m_statisticItems; }
    int GetStatisticItem(StatisticParameter parameter, int defaultValue) const override;
    bool AddStatisticItem(StatisticParameter parameter, int value) override;
    void ChangeStatisticItem(StatisticParameter parameter, int value, bool replace) override;
    void ClearStatistics() override;

private:
    engine::Ref<IMainData> m_mainData;
    PlayerIdentity m_identity;
    engine::Ref<engine::Sprite> m_sprite;
    int m_team = -1;
    bool m_isLeave = false;

    engine::Ref<IUnitBehaviour> m_unit;
    int m_currentUnitId = -1;
    std::string m_unitName;
    KV::UnitClass m_unitClass = KV::UnitClass::Light;
    int m_unitLevel = 0;
    bool m_unitIsPremium = false;
    bool m_hasCarsLeft = true;   // of another player, as far as is known; the own ones are in the hangar

    engine::OrderedMap<int, engine::Ref<IUIStatItem>> m_commonItems;
    std::vector<engine::Ref<IUIStatItem>> m_statisticItems;   // the same items, as a list
};

/// Copies name, class, level and premium flag of a vehicle into a player's model.
void DescribeUnit(IUIPlayer& player, const IUnitHangar& unit);
}
