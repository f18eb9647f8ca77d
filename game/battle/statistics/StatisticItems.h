/*
 * Declares the concrete statistic items, which differ in what their Init reads and in what they
 * tell as additional info. Two branches carry most of the detail: Self items concern the acting
 * unit alone, Target items also know a victim. The kinds inherit their constructors, because the
 * factory creates each from the main data and calls Init afterwards. Until Init has run, an item
 * holds only its defaults.
 */
#pragma once

#include "game/core/values/Setting.h"
#include "game/interfaces/battle/statistics/StatisticItem.h"
#include "game/interfaces/battle/statistics/StatisticItemType.h"

// The kinds of statistic items. StatisticParameter names what each kind's Init reads.

namespace KV
{
// Belongs to no unit: Init stores -1 as the unit id. The factory uses it for the counts of battles
// and victories.
class StatisticItemEmpty final : public StatisticItem   // float value
{
public:
    using StatisticItem::StatisticItem;

    StatisticItemType Type() const override { return StatisticItemType::Empty; }
    void Init(StatisticParameter parameter, const engine::ValueList& parameters) override;
};

class StatisticItemSimple final : public StatisticItem   // float value
{
public:
    using StatisticItem::StatisticItem;

    StatisticItemType Type() const override { return StatisticItemType::Simple; }
    void Init(StatisticParameter parameter, const engine::ValueList& parameters) override;
};

// Adds no Init of its own, so the base reads unit id and value. It is also the factory's fallback
// for parameters without a kind of their own.
class StatisticItemSelf : public StatisticItem   // unit id, float value
{
public:
    using StatisticItem::StatisticItem;

    StatisticItemType Type() const override { return StatisticItemType::Self; }
};

class StatisticItemShot final : public StatisticItemSelf
{
public:
    using StatisticItemSelf::StatisticItemSelf;

    int ConsumableID = -1;   // the shell
    // Detail for the description only; the item's value is the count of 1 that Statistics gives
    // each shot.
    int Damage = 0;

    std::string AdditionalInfo() const override;
    void Init(StatisticParameter parameter, const engine::ValueList& parameters) override;
};

class StatisticItemCapture final : public StatisticItemSelf
{
public:
    using StatisticItemSelf::StatisticItemSelf;

    int BuffId = 0;

    std::string AdditionalInfo() const override;
    void Init(StatisticParameter parameter, const engine::ValueList& parameters) override;
};

class StatisticItemScore final : public StatisticItemSelf
{
public:
    using StatisticItemSelf::StatisticItemSelf;

    // Empty, where the base would answer "NULL".
    std::string AdditionalInfo() const override { return ""; }
    void Init(StatisticParameter parameter, const engine::ValueList& parameters) override;
};

class StatisticItemTarget : public StatisticItem
{
public:
    using StatisticItem::StatisticItem;

    // The default -1 means no victim and must stay equal to withoutUnit in the source file, which
    // AdditionalInfo compares it with.
    int VictimID = -1;

    StatisticItemType Type() const override { return StatisticItemType::Target; }
    std::string AdditionalInfo() const override;   // the name of the victim's vehicle
    void Init(StatisticParameter parameter, const engine::ValueList& parameters) override;
};

class StatisticItemHit final : public StatisticItemTarget
{
public:
    using StatisticItemTarget::StatisticItemTarget;

    int ConsumableID = -1;
    int CritZoneID = -1;
    // Read from "victimPlayerId", so it names the player hit, while VictimID is used to find the
    // vehicle.
    int PlayerServerId = 0;
    // A hit with DamageBarrel among these is passed on to listeners but left out of the battle's
    // summary.
    std::vector<Setting> Debuffs;

    std::string AdditionalInfo() const override;
    void Init(StatisticParameter parameter, const engine::ValueList& parameters) override;
};

class StatisticItemKill final : public StatisticItemTarget
{
public:
    using StatisticItemTarget::StatisticItemTarget;

    int Damage = 0;

    std::string AdditionalInfo() const override;
    void Init(StatisticParameter parameter, const engine::ValueList& parameters) override;
};
}
