#pragma once

#include "game/ui/framework/core/VNController.h"

namespace KV
{
class CurrencyValue;
class IUIBattleResult;

/// The reward in detail: awards, ammunition, consumables, clan fee and total, without and with a premium account.
class PanelResultStat final : public VNController
{
public:
    void Fields(engine::FieldList& fields) override;
    void OnSetup(KELParams& param) override;
    void Init() override;
    void OnViewOpen() override;

private:
    using Values = std::vector<engine::Ref<CurrencyValue>>;

    /// The figures of one kind of account.
    struct Rewards
    {
        Values award, ammo, consumables, fee, result;
        std::string titlePrefix;   // of the widgets above its columns
        float top = 0;
        bool isDimmed = false;
    };

    void ShowPremiumState();
    void AddRewards(const Rewards& rewards);
    void SetItem(KELController& item, const CurrencyValue& value, bool color) const;

    engine::Ref<VNController> m_btnAction;   // only for players without a premium account; may be absent
    engine::Ref<engine::Template> m_itemPrefab;
    engine::Colour m_red;
    engine::Colour m_green;

    engine::Ref<IUIBattleResult> m_stat;
    std::vector<engine::Ref<KELController>> m_allItems;
};
}
