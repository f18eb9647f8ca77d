/*
 * Holds the figures of one battle for the result window, in two parallel columns, one normal and
 * one premium. The battle's result, the players and the VIP flag are fixed by the constructor,
 * while the amounts, the doubled cars and the paid flag arrive later through setters. Nothing is
 * added up here: whoever fills the columns also supplies the totals. Place, level and experience
 * aren't stored but asked of the injected services.
 */
#pragma once

#include "engine/base/objects/Injected.h"
#include "game/interfaces/battle/IUIBattleResult.h"

namespace KV
{
class IMainData;
class IProfile;

/// What the result window shows after a battle. Statistics creates it, and the awards fill its lists.
class StatisticsSummary final : public engine::Object, public virtual IUIBattleResult
{
public:
    // The type is written as KV::BattleResult throughout the class because the method
    // BattleResult() hides the plain name here.
    StatisticsSummary(KV::BattleResult battleResult, std::vector<engine::Ref<IUIPlayer>> players, bool isVip)
        : m_battleResult(battleResult),
          m_players(std::move(players)),
          m_isVip(isVip)
    {
    }

    KV::BattleResult Condition = {};   // free for callers; the summary itself ignores it

    int Place() const override;
    KV::BattleResult BattleResult() const override { return m_battleResult; }
    int Level() const override;
    Clamper& Exp() const override;
    // Not const in effect either: it overwrites the saved experience, so call it once per result
    // and keep the value.
    int PreviousExp() override;
    int CurrentExp() const override;
    // Always empty, so callers must cope with a grid that has no steps.
    std::vector<int> ExpGrid() const override { return {}; }
    const std::vector<engine::Ref<IUIPlayer>>& Players() const override { return m_players; }
    bool IsVip() const override { return m_isVip; }

    // Each setter replaces its whole list, and a list that was never set reads as empty. To add an
    // entry, copy the list, extend it and set it again.
    const Values& NormalValues() const override { return m_normal.earned; }
    void SetNormalValues(Values values) override { m_normal.earned = std::move(values); }
    const Values& AwardValues() const override { return m_normal.award; }
    void SetAwardValues(Values values) override { m_normal.award = std::move(values); }
    const Values& AmmoValues() const override { return m_normal.ammo; }
    void SetAmmoValues(Values values) override { m_normal.ammo = std::move(values); }
    const Values& ConsumablesValues() const override { return m_normal.consumables; }
    void SetConsumablesValues(Values values) override { m_normal.consumables = std::move(values); }
    const Values& FeeValues() const override { return m_normal.fee; }
    void SetFeeValues(Values values) override { m_normal.fee = std::move(values); }
    // Stored as given. Changing the earned, award, ammo, consumables or fee values afterwards
    // doesn't update it.
    const Values& ResultValues() const override { return m_normal.result; }
    void SetResultValues(Values values) override { m_normal.result = std::move(values); }

    // The premium column is kept whether or not IsVip() is true, so choosing which one applies is
    // up to the caller.
    const Values& PremiumValues() const override { return m_premium.earned; }
    void SetPremiumValues(Values values) override { m_premium.earned = std::move(values); }
    const Values& AwardPremiumValues() const override { return m_premium.award; }
    void SetAwardPremiumValues(Values values) override { m_premium.award = std::move(values); }
    const Values& AmmoPremiumValues() const override { return m_premium.ammo; }
    void SetAmmoPremiumValues(Values values) override { m_premium.ammo = std::move(values); }
    const Values& ConsumablesPremiumValues() const override { return m_premium.consumables; }
    void SetConsumablesPremiumValues(Values values) override { m_premium.consumables = std::move(values); }
    const Values& FeePremiumValues() const override { return m_premium.fee; }
    void SetFeePremiumValues(Values values) override { m_premium.fee = std::move(values); }
    const Values& ResultPremiumValues() const override { return m_premium.result; }
    void SetResultPremiumValues(Values values) override { m_premium.result = std::move(values); }

    const std::vector<std::string>& DoubledCars() const override { return m_doubledCars; }
    void SetDoubledCars(std::vector<std::string> names) override { m_doubledCars = std::move(names); }
    bool IsPaid() const override { return m_isPaid; }
    void SetPaid(bool isPaid) override { m_isPaid = isPaid; }

private:
    // One set of amounts; using the same struct twice keeps the normal and premium sides alike. A
    // new kind of amount needs a field here and accessors for both.
    struct Column
    {
        Values earned, award, ammo, consumables, fee, result;
    };

    KV::BattleResult m_battleResult;
    std::vector<engine::Ref<IUIPlayer>> m_players;
    bool m_isVip;
    Column m_normal;
    Column m_premium;
    std::vector<std::string> m_doubledCars;
    // Stays false until SetPaid is called.
    bool m_isPaid = false;

    engine::Injected<IProfile> m_profile;
    engine::Injected<IMainData> m_mainData;
};
}
