/*
 * Shows three entries and rearranges them around the chosen one. A click on a different entry
 * changes the description and has Animate slide the items and flags, resize the masks, tint the
 * flags and bring in the button. Target values come from tables indexed first by the chosen entry,
 * then by the entry to be moved. The running tweens are kept in m_tweens, so that the next choice
 * can stop them.
 */
#include "game/ui/hangar/player/WndPickParty.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/LayoutRect.h"
#include "game/interfaces/data/DataKey.h"
#include "game/interfaces/data/DataType.h"
#include "game/interfaces/ui/KELAnimationEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/ui/framework/core/KELResolutionParams.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(WndPickParty)

namespace
{
constexpr double partySlideTime = 0.3;   // s
}

void WndPickParty::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("button", m_button)("items", m_items)("masks", m_masks)("flagsSprites", m_flagsSprites);
    // Each of these lists needs a number for all three entries, since Animate reads them with
    // at(), which throws if one is missing.
    fields("positions0", m_positions[0])("positions1", m_positions[1])("positions2", m_positions[2]);
    fields("flags0", m_flags[0])("flags1", m_flags[1])("flags2", m_flags[2]);
    fields("sizes0", m_sizes[0])("sizes1", m_sizes[1])("sizes2", m_sizes[2])("positions3", m_buttonPositions);
}

void WndPickParty::OnResolutionChange(KELResolutionParams& param)
{
    constexpr int usualY = -900, liftOnWideScreens = 200;
    // With clampedY set the button sits at -900 + 200 = -700, otherwise at -900. The value is kept
    // because SlideButton needs it for its starting point.
    m_buttonPosY = usualY + (param.clampedY ? liftOnWideScreens : 0);
    m_button->Rect().SetAnchoredPosition({m_button->Rect().AnchoredPosition().x, float(m_buttonPosY)});
}

void WndPickParty::OnChildClick(const KELViewEventArgs& e)
{
    if (e.Item() == KELItem::Button)
    {
        KELGUI::Hide({KELWindow::PickParty});
        NIMBOTools::DataRequest({DataKey::PickParty, DataType::UI, 0});
    }
    else if (const auto chosen = size_t(e.Index()); e.Item() == KELItem::PickParty && chosen != m_currentIndex)
    {
        View().SetWidget("Text", "UI_PickParty_Description_" + std::to_string(chosen));
        // Has to come before m_currentIndex is updated: SlideButton compares the new choice with
        // the old one to find the side to start from.
        Animate(chosen);
        m_currentIndex = chosen;
    }
}

void WndPickParty::Animate(size_t chosen)
{
    constexpr Colour lit{1, 1, 1, 1}, dimmed{79 / 255.f, 79 / 255.f, 79 / 255.f, 1};
    // Tweens of the previous choice may still be running and would write to the same rectangles
    // and tints as the new ones. The exchange also empties the list, which Play fills again.
    for (const Tween& tween : std::exchange(m_tweens, {}))
        tween.Kill();
    for (size_t entry = 0; entry < parties; ++entry)
    {
        LayoutRect& mask = *m_masks.at(entry);
        Image& flag = *m_flagsSprites.at(entry);
        MoveTo(*m_items.at(entry), m_positions[chosen].at(entry));
        MoveTo(flag.Rect(), m_flags[chosen].at(entry));
        // The tween starts from the mask's present width, so a choice made in the middle of a
        // slide goes on without a jump.
        Play(Tween::To<float>([&mask] { return mask.Width(); }, [&mask](float width) { mask.SetSizeAlong(0, width); },
            float(m_sizes[chosen].at(entry)), partySlideTime));
        Play(Tween::To<Colour>([&flag] { return flag.Tint(); }, [&flag](Colour tint) { flag.SetTint(tint); },
            entry == chosen ? lit : dimmed, partySlideTime));
    }
    SlideButton(chosen);
}

/// It comes in from the side of the entry that was chosen before.
void WndPickParty::SlideButton(size_t chosen)
{
    constexpr int runUp = 50;
    constexpr KELAnimationEvent buttonAppears = KELAnimationEvent::Custom1;
    KELView& button = m_button->View();
    button.ShowWidget("Background");
    button.ShowWidget("Text");
    button.HideWidget("Text3");
    button.Enable();
    button.PlayAnimation(buttonAppears);
    const int x = m_buttonPositions.at(chosen);
    // With a target x of 300, a change from entry 0 to entry 2 starts at 250 and moves right; a
    // change from 2 to 0 would start at 350 and move left.
    m_button->Rect().SetAnchoredPosition({float(x + (chosen < m_currentIndex ? runUp : -runUp)), float(m_buttonPosY)});
    MoveTo(m_button->Rect(), x);
}

void WndPickParty::MoveTo(LayoutRect& rect, int x)
{
    // The target keeps the y that the rectangle has at the time of the call, so a start position
    // has to be set before MoveTo.
    Play(Tween::To<Vec2>([&rect] { return rect.AnchoredPosition(); },
        [&rect](Vec2 position) { rect.SetAnchoredPosition(position); }, {float(x), rect.AnchoredPosition().y},
        partySlideTime));
}

void WndPickParty::Play(const Tween& tween) { m_tweens.push_back(tween.Ease(Ease::OutSine).Bound(*this)); }
}
