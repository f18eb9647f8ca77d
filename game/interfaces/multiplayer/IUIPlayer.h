/*
 * Describes one player to the rest of the battle: his identity, clan, vehicle and statistics. A
 * PlayerController holds such a model, and the team lists are made of them. The statistics are
 * looked up by StatisticParameter, and RankOf reads them to order the players of a result.
 */
#pragma once

#include "engine/base/OrderedMap.h"
#include "game/interfaces/ui/IUIItem.h"

namespace engine
{
class Sprite;
}

namespace KV
{
class IUIStatItem;
class IUnitBehaviour;
class IUnitHangar;
class TankData;
enum class ClanRank : int;
enum class StatisticParameter : int;
enum class UnitClass : int;

/// A player of the battle, human or bot.
class IUIPlayer : public virtual IUIItem
{
public:
    // RankOf uses this as its last key: the negated value is 0 for the own player and 1 for
    // another, so he comes first among equals.
    virtual bool IsMe() const = 0;
    virtual bool IsMyKiller() const = 0;
    virtual int InnerID() const = 0;   // on the game server
    virtual void SetInnerID(int id) = 0;
    virtual bool IsBot() const = 0;
    virtual void SetIsBot(bool value) = 0;
    virtual bool IsLeave() const = 0;
    virtual void SetIsLeave(bool value) = 0;
    virtual int Team() const = 0;   // -1 until assigned
    virtual bool HasClan() const = 0;
    virtual int ClanID() const = 0;
    virtual std::string ClanName() const = 0;
    virtual std::string ClanImage() const = 0;
    virtual bool ClanIsVip() const = 0;
    virtual int ClanBuff() const = 0;
    virtual int ClanBuffLevel() const = 0;
    virtual std::string Country() const = 0;
    virtual void SetCountry(std::string code) = 0;
    virtual std::string UnitName() const = 0;
    virtual void SetUnitName(std::string name) = 0;
    // The return type needs its KV:: because inside this class the method's name hides the enum.
    virtual KV::UnitClass UnitClass() const = 0;
    virtual void SetUnitClass(KV::UnitClass unitClass) = 0;
    virtual int UnitLevel() const = 0;
    virtual void SetUnitLevel(int level) = 0;
    virtual bool UnitIsPremium() const = 0;
    virtual void SetUnitIsPremium(bool value) = 0;
    virtual bool IsDestroyed() const = 0;
    virtual bool HasCarsLeft() const = 0;   // the present one counts, too
    virtual void SetHasCarsLeft(bool value) = 0;
    virtual int PlayerLevel() const = 0;
    virtual void SetPlayerLevel(int level) = 0;
    virtual engine::Ref<engine::Sprite> ClanSprite() const = 0;
    virtual engine::Ref<engine::Sprite> ClanRankSprite() const = 0;
    virtual ClanRank Rank() const = 0;
    virtual engine::Ref<IUnitBehaviour> CurrentUnit() const = 0;
    // The key is a plain int, so a StatisticParameter has to be converted before a lookup.
    virtual const engine::OrderedMap<int, engine::Ref<IUIStatItem>>& CommonItems() const = 0;   // by StatisticParameter
    virtual const std::vector<engine::Ref<IUIStatItem>>& StatisticItems() const = 0;
    virtual int CurrentUnitID() const = 0;
    virtual void SetUnitData(engine::Ref<TankData> data, engine::Ref<IUnitHangar> hangarUnit) = 0;
    virtual void SetTeam(int team) = 0;
    // The caller chooses what a missing item counts as. RankOf passes 0, so a player without a
    // Kills item ranks like one with 0 kills.
    virtual int GetStatisticItem(StatisticParameter parameter, int defaultValue) const = 0;
    // On false the parameter already has an item, and ChangeStatisticItem is the call that alters
    // it.
    virtual bool AddStatisticItem(StatisticParameter parameter, int value) = 0;   // false when it is there
    virtual void ChangeStatisticItem(StatisticParameter parameter, int value, bool replace) = 0;
    virtual void ClearStatistics() = 0;
    virtual void SetUnitBehavior(engine::Ref<IUnitBehaviour> unit) = 0;
    virtual void SetUnit(int id) = 0;
};
}
