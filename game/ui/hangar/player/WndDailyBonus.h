/*
 * Holds the state that links the steps of the window: the content from OnSetup feeds Init, and
 * Init leaves today's card for the end of the opening animation.
 */
#pragma once

#include "game/ui/framework/core/VNController.h"

namespace engine
{
class ScrollView;
}

namespace KV
{
class IUIDailyAwards;
class ItemDailyBonus;

/// The calendar of the daily bonus. Closing it, in whatever way, claims today's reward.
class WndDailyBonus final : public VNController
{
public:
    void Fields(engine::FieldList& fields) override;
    void OnSetup(KELParams& param) override;
    void Init() override;
    void OnChildClick(const KELViewEventArgs& e) override;
    void OnViewAnimationCompleted(KELController& controller, KELAnimationEvent event) override;

private:
    void ScrollTo(const KELController& card) const;
    void OnItemSelect(VNController& button);

    engine::Ref<engine::LayoutRect> m_grid;
    engine::Ref<VNController> m_itemsParent;
    engine::Ref<engine::ScrollView> m_sRect;

    engine::Ref<IUIDailyAwards> m_content;
    // Set by Init and null until then; it stays null if no day is current, and then the window
    // opens without scrolling.
    engine::Ref<ItemDailyBonus> m_today;
};
}
