/*
 * Builds a card for each reward of the current offer and follows a video from the button press to
 * its outcome. The press is remembered in m_pressed, and the later events about the video or a
 * failed claim act on that card. The interface is unlocked once a video has an outcome, whether it
 * went well or not. Closing the window makes the cards take what they have earned, within the
 * watches that are left.
 */
#include "game/ui/hangar/shop/WndAdvertisingModule.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "game/core/bus/Message.h"
#include "game/interfaces/ads/AdsData.h"
#include "game/interfaces/ads/AdvertisingSwowStatus.h"
#include "game/interfaces/ads/IAdvertisingController.h"
#include "game/interfaces/data/DataKey.h"
#include "game/interfaces/progression/RewardData.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/MessageBoxType.h"
#include "game/interfaces/ui/VNPage.h"
#include "game/interfaces/vehicles/ButtonKey.h"
#include "game/ui/framework/pages/NIMBOManager.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"
#include "game/ui/hangar/vehicle/ItemModule.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(WndAdvertisingModule)

namespace
{
enum class RewardsButton
{
    Back = 10,
    Hangar = 11,
};

/// Returns whether the box says that a reward was claimed and not given.
bool TellsOfFailedClaim(const KELParams& box)
{
    const std::string title = box.Get<std::string>(), text = box.Get<std::string>(1);
    // A Disconnect box counts only if its text names the AdsGetReward request. Any other box
    // counts if it has the advertising title and does not report a received award.
    if (box.Get<MessageBoxType>() == MessageBoxType::Disconnect)
        return text.find(NameOf(DataKey::AdsGetReward)) != std::string::npos;
    return title == "UI_MB_Advertising_Title" && text != "UI_MB_Advertising_AWARD_RECEIVED";
}
}

void WndAdvertisingModule::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("content", m_content)("grid", m_grid)("data", m_data);
}

void WndAdvertisingModule::OnSetup(KELParams& param)
{
    const bool isEarned = param.Bool();
    m_advertisingController->Event(Message::LockUI, {isEarned});
    if (Ref<AdsData> offer = m_advertisingController->AdvertisingData())
        for (const Ref<RewardData>& reward : offer->RewardsdData)
        {
            Ref<ItemModule> card = m_content->AddChild(KELItem::ItemModule, m_grid).As<ItemModule>();
            // The index is the card's position in m_items, taken before the card is added;
            // KELEventHandler finds the pressed card by it.
            card->View().SetIndex(int(m_items.size()));
            card->Setup({reward, isEarned ? "green" : "red"});
            m_items.push_back(card);
        }
    // Covers both a missing offer and an offer without rewards.
    View().EnableWidget("Nothing", m_items.empty());
    m_data->View().Open();
}

void WndAdvertisingModule::KELEventHandler(KELEvent event, KELParams& param)
{
    // The parameter must be present before it is read, and a negative number becomes huge as
    // size_t, so it fails the range check too. Of the later branches, zero watches left disables
    // all cards, and a box about a failed claim resets the pressed card to not taken.
    if (event == KELEvent::Button && param.Get<ButtonKey>() == ButtonKey::Down && param.Contains<int>() &&
        size_t(param.Int()) < m_items.size())
        m_pressed = m_items[size_t(param.Int())];
    else if (event == KELEvent::AdvertisingShowStat)
        OnVideoOutcome(param.Get<AdvertisingSwowStatus>());
    else if (event == KELEvent::RefreshAdsWatches && param.Int() <= 0)
        std::ranges::for_each(m_items, [](const Ref<ItemModule>& card) { card->DisableButtons(); });
    else if (event == KELEvent::MessageBox && m_pressed && TellsOfFailedClaim(param))
        m_pressed->ShowTaken(false);
}

void WndAdvertisingModule::OnVideoOutcome(AdvertisingSwowStatus status)
{
    static const std::map<AdvertisingSwowStatus, const char*> failures = {
        {AdvertisingSwowStatus::ShowFailed, "UI_MB_Advertising_ShowFailed"},
        {AdvertisingSwowStatus::ShowNotVideoContent, "UI_MB_Advertising_NotVideoContent"}};
    Log::Info(Format("AdsStatus: {0}", status));
    // The start is no outcome yet, so the lock has to stay.
    if (status == AdvertisingSwowStatus::ShowStarting)
        return;
    m_advertisingController->Event(Message::LockUI, {false});
    // m_pressed is empty if no card was pressed, as can happen with a forced video.
    if (status == AdvertisingSwowStatus::ShowFinised && m_pressed)
        m_pressed->ShowState(true);
    // The focus goes back to the card after a failure as well, so the player can go on from where
    // he was.
    if (m_pressed)
        m_pressed->FocusButton();
    if (failures.contains(status))
        KELGUI::Event(KELEvent::MessageBox,
            {MessageBoxType::Disconnect, "UI_MB_ApplicationErrorTitle", failures.at(status), "UI_Quit"});
}

void WndAdvertisingModule::OnChildClick(const KELViewEventArgs& e)
{
    const auto button = RewardsButton(e.Index());
    if (e.Item() == KELItem::Button && (button == RewardsButton::Back || button == RewardsButton::Hangar))
        NIMBOManager::Layout(VNPage::Hangar);
}

void WndAdvertisingModule::OnViewClose()
{
    // Without an offer the count is 0 and no card is asked.
    const Ref<AdsData> offer = m_advertisingController->AdvertisingData();
    int watchesLeft = offer ? offer->AdsWatches : 0;   // a forced video may have earned more rewards
    // Cards are served in order, and only a successful claim uses up a watch. With 2 watches and 3
    // earned cards, the first two claim. The count is tested first, so TakeEarned is not called
    // once it reaches 0.
    for (const Ref<ItemModule>& card : m_items)
        if (watchesLeft > 0 && card->TakeEarned())
            --watchesLeft;
}
}
