/*
 * Collects a number of stars from a slider and reports it when the window closes. The slider
 * updates m_starNumber, the star pictures and the confirm button; a button click records whether
 * the answer was put off and hides the window. The request itself is sent from OnViewClose, so
 * closing by other means is reported too. The reward is shown only if the content says Full().
 */
#include "game/ui/hangar/player/WndRateGame.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/controls/Slider.h"
#include "game/core/values/CurrencyValue.h"
#include "game/interfaces/progression/IUIRateGame.h"
#include "game/interfaces/social/PlayerActionRequest.h"
#include "game/interfaces/ui/KELAnimationEvent.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELTools.h"
#include "game/interfaces/ui/KELViewEvent.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(WndRateGame)

enum class WndRateGame::Button
{
    Confirm = 0,
    Close = 69,
};

void WndRateGame::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("main", m_main)("slider", m_slider)("imageStarArray", m_imageStarArray)("buttonConfirm", m_buttonConfirm);
}

void WndRateGame::OnSetup(KELParams& param) { m_content = param.Get<IUIRateGame>(); }

void WndRateGame::Init()
{
    constexpr auto closeRewardGap = KELAnimationEvent::Custom1;
    // Subscribed before the branch below, which returns early when there is a reward to show.
    m_slider->Changed.Add(Bind<&WndRateGame::OnSliderValueChanged>(this));
    KELView& main = m_main->View();
    if (m_content && m_content->Full())
    {
        main.SetWidget("Value", KELTools::CurrencyFormat(m_content->Reward()->Amount()));
        return main.SetWidget("Icon", NIMBOTools::GetPriceIcon(m_content->Reward()->Type()));
    }
    // With no reward to announce, its widgets are switched off and an animation closes the space
    // they took.
    for (const char* widget : {"Message2", "Value", "Icon"})
        main.EnableWidget(widget, false);
    main.PlayAnimation(closeRewardGap);
}

void WndRateGame::OnSliderValueChanged(float value)
{
    m_starNumber = Cut(value);
    // Zero means that no star has been chosen yet, and that can't be confirmed.
    m_buttonConfirm->Perform(value != 0 ? KELViewEvent::Enable : KELViewEvent::Disable);
    if (value == 0)
        return;
    // Starts at 1 so that list index and star number agree. With 3 stars, pictures 1 to 3 become
    // opaque and 4 and 5 transparent; just the alpha changes, the colour stays.
    for (int star = 1; star < int(m_imageStarArray.size()); ++star)
    {
        Image& picture = *m_imageStarArray[size_t(star)];
        picture.SetTint(KELTools::SetAlpha(picture.Tint(), star <= m_starNumber ? 1 : 0));
    }
}

void WndRateGame::OnChildClick(const KELViewEventArgs& e)
{
    if (e.Item() != KELItem::Button)
        return;
    // Anything but Confirm counts as putting it off. The field starts as true, so a window closed
    // without a button is put off as well.
    m_isPutOff = e.IndexAs<Button>() != Button::Confirm;
    KELGUI::Hide({KELWindow::RateGame});
}

/// Whatever closes the window is an answer, or the question would come again after the next victory.
void WndRateGame::OnViewClose()
{
    // Confirming 4 stars sends 0 and 4; choosing 4 and then pressing Close sends 1 and 4.
    KELGUI::Event(KELEvent::PlayerRequest, {PlayerActionRequest::RateGame, int(m_isPutOff), m_starNumber});
}
}
