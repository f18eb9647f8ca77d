/*
 * Stands in for a player wherever the code under test needs an IUIPlayer. A test writes the public
 * fields, and that code reads them back through the overrides. Setters that store something write
 * the same fields, so a test can also check there what the code changed. Answers with no field
 * behind them are fixed, and setters with empty bodies drop their argument. Nothing is validated
 * or derived, so the fields may contradict each other.
 */
#pragma once

#include "game/interfaces/data/link/Status.h"
#include "game/interfaces/multiplayer/IUIPlayer.h"

namespace KV
{
/// A player as the test wants him.
class FakeUIPlayer final : public engine::Object, public virtual IUIPlayer
{
public:
    int id = 1;
    std::string name = "Fox";
    int innerID{};
    bool isBot{};
    bool isLeave{};
    int team{};
    std::string clanName;
    std::string clanImage;
    std::string country;
    std::string unitName;
    // The KV:: is needed because the member function UnitClass() hides the type of that name
    // inside the class.
    KV::UnitClass unitClass{};
    int unitLevel{};
    bool unitIsPremium{};
    int playerLevel{};
    // Has to be assigned directly: SetUnitBehavior(), SetUnit() and SetUnitData() leave it as it
    // is, and CurrentUnitID() stays 0 even when a unit is set.
    engine::Ref<IUnitBehaviour> currentUnit;
    engine::OrderedMap<int, engine::Ref<IUIStatItem>> commonItems;
    std::vector<engine::Ref<IUIStatItem>> statisticItems;

    int ID() const override { return id; }
    std::string Name() const override { return name; }
    engine::Ref<engine::Sprite> Sprite() const override { return {}; }
    KV::Status Status() const override { return {}; }
    bool IsMe() const override { return false; }
    bool IsMyKiller() const override { return false; }
    int InnerID() const override { return innerID; }
    // The parameter hides the field id, so this changes innerID while ID() keeps its value.
    void SetInnerID(int id) override { this->innerID = id; }
    bool IsBot() const override { return isBot; }
    void SetIsBot(bool value) override { this->isBot = value; }
    bool IsLeave() const override { return isLeave; }
    void SetIsLeave(bool value) override { this->isLeave = value; }
    int Team() const override { return team; }
    // Stays false even when clanName or clanImage is filled, so code that asks here first sees a
    // player without a clan.
    bool HasClan() const override { return false; }
    int ClanID() const override { return 0; }
    std::string ClanName() const override { return clanName; }
    std::string ClanImage() const override { return clanImage; }
    bool ClanIsVip() const override { return false; }
    int ClanBuff() const override { return 0; }
    int ClanBuffLevel() const override { return 0; }
    std::string Country() const override { return country; }
    void SetCountry(std::string code) override { this->country = code; }
    std::string UnitName() const override { return unitName; }
    void SetUnitName(std::string name) override { this->unitName = name; }
    KV::UnitClass UnitClass() const override { return unitClass; }
    void SetUnitClass(KV::UnitClass unitClass) override { this->unitClass = unitClass; }
    int UnitLevel() const override { return unitLevel; }
    void SetUnitLevel(int level) override { this->unitLevel = level; }
    bool UnitIsPremium() const override { return unitIsPremium; }
    void SetUnitIsPremium(bool value) override { this->unitIsPremium = value; }
    bool IsDestroyed() const override { return false; }
    bool HasCarsLeft() const override { return false; }
    void SetHasCarsLeft(bool) override {}
    int PlayerLevel() const override { return playerLevel; }
    void SetPlayerLevel(int level) override { this->playerLevel = level; }
    engine::Ref<engine::Sprite> ClanSprite() const override { return {}; }
    engine::Ref<engine::Sprite> ClanRankSprite() const override { return {}; }
    ClanRank Rank() const override { return {}; }
    engine::Ref<IUnitBehaviour> CurrentUnit() const override { return currentUnit; }
    // Hands out the field itself, not a copy: items added later show up through a reference taken
    // earlier, which is valid as long as this player lives.
    const engine::OrderedMap<int, engine::Ref<IUIStatItem>>& CommonItems() const override { return commonItems; }
    const std::vector<engine::Ref<IUIStatItem>>& StatisticItems() const override { return statisticItems; }
    int CurrentUnitID() const override { return 0; }
    void SetUnitData(engine::Ref<TankData> data, engine::Ref<IUnitHangar> hangarUnit) override {}
    // Without this-> the parameter would be assigned to itself and the field would keep the old
    // team.
    void SetTeam(int team) override { this->team = team; }
    // Ignores both arguments: a call with a default of 5 still gets 0, and statisticItems is not
    // searched.
    int GetStatisticItem(StatisticParameter parameter, int defaultValue) const override { return 0; }
    bool AddStatisticItem(StatisticParameter parameter, int value) override { return false; }
    void ChangeStatisticItem(StatisticParameter parameter, int value, bool replace) override {}
    void ClearStatistics() override {}
    void SetUnitBehavior(engine::Ref<IUnitBehaviour> unit) override {}
    void SetUnit(int id) override {}
};
}
