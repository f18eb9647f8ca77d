/*
 * Shows a bar for each base under capture and a label for each finished capture. Progress comes as
 * bus messages to Reaction, which finds or creates the bar, sets its value and opens or closes it.
 * Results come as interface events and go through KELEventHandler to LableUpdate. Bars are closed
 * but not removed from m_items, so a base that is attacked again gets its old bar back. Init
 * subscribes to the dispatcher and StepDestroy has to undo that.
 */
#include "game/ui/battle/hud/WndBattleCaptureBases.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Value.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/widgets/LayoutRect.h"
#include "engine/widgets/Sprite.h"
#include "game/core/bus/Message.h"
#include "game/interfaces/battle/IBaseIndicator.h"
#include "game/interfaces/multiplayer/IBaseDispatcher.h"
#include "game/interfaces/ui/KELAnimationEvent.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELTools.h"
#include "game/interfaces/ui/KELViewEvent.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/interfaces/ui/TypeEventBattleCentralNotification.h"
#include "game/interfaces/vehicles/IIndicator.h"
#include "game/ui/battle/common/BattleLookups.h"
#include "game/ui/battle/map/BaseIndicators.h"
#include "game/ui/framework/views/KELView.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(WndBattleCaptureBases)

void WndBattleCaptureBases::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("greenColor", m_greenColor)("redColor", m_redColor)("panel", m_panel)("lable", m_lable);
    fields("patchSprites", m_patchSprites)("typeBattleItem", m_typeBattleItem);
}

void WndBattleCaptureBases::Init()
{
    // The injection is optional: without a dispatcher the window still works for interface events,
    // but subscribes to nothing.
    if (m_baseDispatcher)
        m_baseDispatcher->AddSubscriber(*this);
}

void WndBattleCaptureBases::StepDestroy()
{
    VNController::StepDestroy();
    if (m_baseDispatcher)
        m_baseDispatcher->RemoveSubscriber(*this);
}

void WndBattleCaptureBases::Reaction(Message message, Params& parameters)
{
    // From this value upwards a bar counts as not being captured: 0.98 opens it, 0.99 closes it.
    constexpr float untouched = 0.99f;
    if (message != Message::CaptureBase)
        return;
    // Parameters are picked by their type: the int is the base's id, the float further down its
    // progress.
    const int baseId = PickByValue<int>(parameters);
    Ref<ItemBattleBaseIndicator> bar = BarOf(baseId);
    if (!bar)
        return Log::Error(Format("!Bases.ContainsKey: {0}", baseId), this);
    bar->SetProgressBar(PickByValue<float>(parameters));
    const bool isShown = bar->ProgressBar() < untouched;
    // Most progress changes nothing about being open or closed. Leaving here keeps the bar from
    // being opened again and the row from being laid out again on each message.
    if (isShown == bar->View().IsOpened())
        return;
    bar->View().Perform(isShown ? KELViewEvent::Open : KELViewEvent::Close);
    // Has to follow Perform, because the layout counts the bars that report themselves open.
    RefreshPositions();
}

Ref<ItemBattleBaseIndicator> WndBattleCaptureBases::BarOf(int baseId)
{
    // Only the first message about a base pays for the search below. A failed search stores
    // nothing, so a base that is listed later can still be found.
    if (m_items.Has(baseId))
        return m_items.Get(baseId);
    for (const Ref<IIndicator>& listed : IndicatorsOf(*m_ui, KELWindow::BattleCaptureBases))
        if (Ref<IBaseIndicator> base = listed.As<IBaseIndicator>(); base && base->BaseID() == baseId)
        {
            Ref<ItemBattleBaseIndicator> bar =
                m_panel->AddChild(KELItem::BattleBaseIndicator).As<ItemBattleBaseIndicator>();
            bar->SetTypeBattleItem(m_typeBattleItem);
            bar->Set(*KELParams::New({base}));
            m_items.Set(baseId, bar);
            return bar;
        }
    return {};
}

void WndBattleCaptureBases::RefreshPositions()
{
    constexpr float gapShare = 0.25f;
    std::vector<Ref<ItemBattleBaseIndicator>> bars = m_items.Values();
    // Works on a local list, so closed bars leave the layout but stay in m_items. The open ones
    // are centred as a group, in the map's order, with a gap of a quarter of the width: 50 for a
    // bar 200 wide.
    std::erase_if(bars, [](const Ref<ItemBattleBaseIndicator>& bar) { return !bar->View().IsOpened(); });
    for (int place = 0; const Ref<ItemBattleBaseIndicator>& bar : bars)
    {
        const float width = bar->Rect().Width();
        bar->Rect().SetAnchoredPosition(
            {KELTools::GetCenteredItemsPosition(int(bars.size()), place++, width, width * gapShare), 0});
    }
}

void WndBattleCaptureBases::KELEventHandler(KELEvent event, KELParams& param)
{
    if (event != KELEvent::BattleCentralNotification)
        return;
    const auto kind = param.Get<TypeEventBattleCentralNotification>();
    if (kind == TypeEventBattleCentralNotification::BaseCaptureSuccess)
        LableUpdate(BASE_CAPTURE_SUCCESS);
    else if (kind == TypeEventBattleCentralNotification::BaseCaptureFail)
        LableUpdate(BASE_CAPTURE_FAIL);
}

/// The flag is that of the captured base, the colour that of the side that took it.
void WndBattleCaptureBases::LableUpdate(const std::string& localizationKey)
{
    constexpr auto labelFlashes = KELAnimationEvent::Custom1;
    constexpr auto barsMakeRoom = KELAnimationEvent::Custom4;
    // Any key other than the success key is treated as a failed capture.
    const bool isSuccess = localizationKey == BASE_CAPTURE_SUCCESS;
    KELView& label = m_lable->View();
    label.SetWidget("Bar", isSuccess ? m_greenColor : m_redColor);
    label.SetWidget("Flag", NIMBOTools::LoadSprite(isSuccess ? "flag_red" : "flag_green"));
    label.SetWidget("Text", localizationKey);
    label.PlayAnimation(labelFlashes);
    m_panel->View().PlayAnimation(barsMakeRoom);
}
}
