#pragma once

#include "game/ui/framework/core/VNController.h"

namespace KV
{
class IUIBankItem;
enum class KitType : int;

/// Presents a kit before it is bought: a card for each reward, the bonus, the time left and the price.
class WndKit final : public VNController
{
public:
    /// In display order. A vehicle, else premium time, else gold takes the second place, which is the middle.
    static std::vector<KitType> RewardsOf(const IUIBankItem& kit);

    /// The kit.
    void OnSetup(KELParams& param) override;
    void Init() override;
    void UpdateEventHandler(KELUpdateType type) override;
    void OnViewClick(const KELViewEventArgs& e) override;
    void OnChildClick(const KELViewEventArgs& e) override;
    void Fields(engine::FieldList& fields) override;

private:
    /// Swaps a reward of this kind into the middle. Returns whether one was found in another place.
    static bool SortRewards(std::vector<KitType>& rewards, KitType kind);

    engine::Ref<VNController> m_profit, m_timer, m_button, m_top, m_contentItem;
    engine::Ref<IUIBankItem> m_content;
};
}
