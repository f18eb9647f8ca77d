/*
 * Controls the sheet behind the windows: its place among its siblings and how it covers the
 * vehicle. Init picks both from the windows that exist at that moment, and later changes arrive
 * through KELEventHandler, which plays one of a pair of animations. Both ask ShowsOnVehicle, so
 * the tab that the shop starts with is judged like the later ones.
 */
#include "game/ui/hangar/main/WndBackground.h"

#include "engine/base/objects/Creatable.h"
#include "game/interfaces/data/consumables/ConsumableSlotType.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELAnimationEvent.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/ui/framework/pages/NIMBOManager.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELWidget.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(WndBackground)

/// Animation sets of the sheet.
struct WndBackground::Animation
{
    static constexpr auto revealVehicle = KELAnimationEvent::Cease;
    static constexpr auto coverVehicle = KELAnimationEvent::Actuate;
    static constexpr auto beginPreview = KELAnimationEvent::Custom1;
    static constexpr auto endPreview = KELAnimationEvent::Custom2;
    static constexpr auto makeOpaque = KELAnimationEvent::Custom3;
    static constexpr auto beginTreePreview = KELAnimationEvent::Custom4;
    static constexpr auto endTreePreview = KELAnimationEvent::Custom5;

    // Init changes this item by its index, so it must match the order of items in the Open set.
    static constexpr int sheetColorItem = 1;   // of the Open set
};

namespace
{
/// After a long frame the closed windows are gone already, and the panels and the page have moved down.
int SiblingIndexBelowPanels()
{
    // A panel at 5 gives 3, one at 2 gives 2, and a negative index, for a missing panel, gives 3.
    constexpr int usual = 3;
    const int panel = KELGUI::GetWindowSiblingIndex(KELWindow::PanelBot);
    return panel < 0 ? usual : std::min(panel, usual);
}

bool ShowsOnVehicle(ConsumableSlotType type)
{
    return type == ConsumableSlotType::BodyKits || type == ConsumableSlotType::Camouflages ||
        type == ConsumableSlotType::Upgrade;
}
}

void WndBackground::Init()
{
    if (KELGUI::WindowExists(KELWindow::PickParty))
        View().PlayAnimation(Animation::makeOpaque);
    if (KELGUI::WindowExists(KELWindow::Settings) && NIMBOManager::IsBattle())
    {
        Here().MoveToIndex(KELGUI::GetWindowSiblingIndex(KELWindow::Settings));
        if (Ref<KELWidget> gradient = View().GetWidget("Gradient1"))
            gradient->SetPos({0, 0, 0});
    }
    else
        Here().MoveToIndex(SiblingIndexBelowPanels());
    // If the shop is already on such a tab, the Open set itself gets another colour, in place of
    // the revealVehicle animation that a ShopTab event would play.
    if (KELGUI::WindowExists(KELWindow::Shop) && ShowsOnVehicle(m_ui->CurrentSlotType()))
        View().SetAnimationValue(KELAnimationEvent::Open, Animation::sheetColorItem, Vec4());
}

void WndBackground::KELEventHandler(KELEvent event, KELParams& param)
{
    // The event decides what param holds, a slot type for ShopTab and a flag for the two previews,
    // so it must be known before param is read.
    if (event == KELEvent::ShopTab)
        View().PlayAnimation(
            ShowsOnVehicle(param.Get<ConsumableSlotType>()) ? Animation::revealVehicle : Animation::coverVehicle);
    else if (event == KELEvent::Preview)
        View().PlayAnimation(param.Bool() ? Animation::beginPreview : Animation::endPreview);
    else if (event == KELEvent::TankTreePreview)
        View().PlayAnimation(param.Bool() ? Animation::beginTreePreview : Animation::endTreePreview);
}
}
