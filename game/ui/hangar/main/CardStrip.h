#pragma once

#include "engine/scene/Tween.h"
#include "game/ui/framework/core/VNController.h"

namespace KV
{
/// A row of cards that scrolls. Cards outside the view are deactivated, which keeps the shop's long lists fast.
class CardStrip final : public VNController
{
public:
    const std::vector<engine::Ref<VNController>>& Cards() const { return m_cards; }
    /// Adds a card behind the last. Its view index is its place.
    engine::Ref<VNController> AddCard();
    void RemoveCardsFrom(int index);
    /// Fits the row's width to its cards.
    void FitWidth();
    void ActivateAll();

    /// Call it whenever the row has moved.
    void ActivateVisible();
    /// Returns the normalised position that the row scrolls to.
    float ScrollTo(int index);

    void Fields(engine::FieldList& fields) override;
    void StepDestroy() override;

private:
    int Pitch() const { return m_itemSize + m_spacing; }
    int FirstVisible() const;
    int VisibleCount() const;
    void SetActive(int index, bool active);

    // From the template
    int m_spacing = 20;
    int m_itemSize = 320;
    int m_margin = 0;   // before the first card and behind the last
    engine::Ref<engine::LayoutRect> m_grid;   // holds the cards

    std::vector<engine::Ref<VNController>> m_cards;
    int m_firstActive = 0;
    std::optional<engine::Tween> m_scrolling;
};
}
