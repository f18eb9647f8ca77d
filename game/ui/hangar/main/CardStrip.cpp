/*
 * Places a row of cards by hand, keeps those near the view active and scrolls to a chosen one. A
 * card's place in m_cards gives its view index and, times Pitch, its position, so cards are added
 * and removed at the end. FitWidth then has to adapt the row, and ActivateVisible works out from
 * the grid's position which cards are in view.
 */
#include "game/ui/hangar/main/CardStrip.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/LayoutRect.h"
#include "engine/widgets/controls/ScrollView.h"
#include "game/interfaces/ui/KELAnimationEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/ui/framework/core/KELResolutionParams.h"
#include "game/ui/framework/views/KELView.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(CardStrip)

void CardStrip::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("spacing", m_spacing)("itemSize", m_itemSize)("margin", m_margin)("grid", m_grid);
}

void CardStrip::StepDestroy()
{
    VNController::StepDestroy();
    // A running tween would go on writing to the scroll view.
    if (m_scrolling)
        m_scrolling->Kill();
}

// The row

Ref<VNController> CardStrip::AddCard()
{
    const int index = int(m_cards.size());
    Ref<VNController> card = AddChild(KELItem::Bottom, m_grid->Here()).As<VNController>();
    card->View().SetIndex(index);
    // No layout places the cards: it would close the gaps of those that are deactivated out of view.
    card->Rect().SetAnchoredPosition({float(m_margin + index * Pitch()), 0});
    if (index > VisibleCount())   // only the first cards appear one after another
        card->View().SetAnimationIBDDelay(KELAnimationEvent::Open, 0);
    m_cards.push_back(card);
    return card;
}

void CardStrip::RemoveCardsFrom(int index)
{
    while (int(m_cards.size()) > index)
    {
        Ref<VNController> last = m_cards.back();
        m_cards.pop_back();
        last->View().Kill();
    }
}

// Five cards of 320 with a spacing of 20 and no margin take 5 * 340 - 20 = 1680; the last card
// needs no spacing behind it.
void CardStrip::FitWidth()
{
    m_grid->SetSizeAlong(0, float(int(m_cards.size()) * Pitch() - m_spacing + 2 * m_margin));
    Canvas::UpdateAll();
}

// The cards in view

int CardStrip::FirstVisible() const
{
    // The grid's x falls as the row scrolls on. At -1520 and a pitch of 340, (1520 - 500) / 340
    // gives card 3, so cards stay active for up to 500 beyond the edge.
    constexpr float beyondEdge = 500;
    return int(std::max(0.f, -(m_grid->AnchoredPosition().x + beyondEdge) / float(Pitch())));
}

int CardStrip::VisibleCount() const
{
    constexpr int beyondEdges = 3;
    return KELGUI::ResolutionParameters()->ActiveWidth() / Pitch() + beyondEdges;
}

void CardStrip::SetActive(int index, bool active) { m_cards[size_t(index)]->Here().SetActive(active); }

void CardStrip::ActivateAll()
{
    for (int i = 0; i < int(m_cards.size()); ++i)
        SetActive(i, true);
    // ActivateVisible then leaves all cards active until the first visible index changes.
    m_firstActive = FirstVisible();
}

void CardStrip::ActivateVisible()
{
    const int first = FirstVisible();
    if (std::exchange(m_firstActive, first) == first)
        return;
    const int last = first + VisibleCount();
    for (int i = 0; i < int(m_cards.size()); ++i)
    {
        const bool isChosen = m_cards[size_t(i)]->View().IsSelected();   // an inactive one couldn't be deselected
        SetActive(i, isChosen || (i >= first && i <= last));
    }
}

float CardStrip::ScrollTo(int index)
{
    constexpr int width = 1920;
    constexpr float seconds = 0.3f;
    const int count = int(m_cards.size());
    const int half = width / Pitch() / 2;
    const float centre = float(width) / float(Pitch()) * 0.5f;
    const float pivot = m_cards.empty() ? 0 : m_cards[0]->Rect().Pivot().x;

    float position = 0;
    // Near the end the row goes to 1, near the start to 0. Between them, with ten cards, a pitch
    // of 340 and a pivot of 0.5, index 5 gets (5 - 2.82) / (10 - 5.65) = 0.5. At that pitch the
    // last branch needs at least six cards, so the divisor stays above 0.
    if (index >= count - half)
        position = 1;
    else if (index > half)
        position = ((float(index) - float(count) * 0.5f) * float(m_spacing) / float(m_itemSize) + (0.5f - pivot) +
                       float(index) - centre) /
            (float(count) - 2 * centre);

    Ref<ScrollView> scroll = Here().Get<ScrollView>();
    if (m_scrolling)
        m_scrolling->Kill();
    if (scroll && scroll->Position().x != position)
        m_scrolling = Tween::To<float>([scroll] { return scroll->Position().x; },
            [scroll](float x) {
                scroll->SetPosition({x, scroll->Position().y});
            },
            Limit01(position), seconds);
    return position;
}
}
