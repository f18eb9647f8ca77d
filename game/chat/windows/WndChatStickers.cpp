/*
 * Builds the sticker area from the sticker kits, shows one kit at a time and sends the chosen
 * sticker. CreateSmiles makes a panel and an icon for each kit that is not locked, both stored
 * under the kit's ID. EnableKit switches between them and offers the price of a kit that is not
 * bought. Sending closes the area, stores the time in m_lastSmileTime and starts a cool-down that
 * blocks the sticker button.
 */
#include "engine/scene/World.h"
#include "engine/scene/templates/Template.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/controls/ScrollView.h"
#include "game/chat/windows/WndChat.h"
#include "game/core/values/CurrencyValue.h"
#include "game/interfaces/chat/IChatControllerCommon.h"
#include "game/interfaces/chat/IUISmile.h"
#include "game/interfaces/chat/IUISmileKit.h"
#include "game/interfaces/data/DataKey.h"
#include "game/interfaces/data/DataType.h"
#include "game/interfaces/data/link/Status.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/ui/framework/views/KELView.h"

using namespace engine;

namespace KV
{
void WndChat::CreateSmiles()
{
    m_smileKits = m_chatControllerCommon->SmileKits();
    for (const Ref<IUISmileKit>& kit : m_smileKits)
        if (kit->Status() != Status::Locked)
            CreateKit(*kit);
    m_kitButton->View().Open();
    // Kit 0 must not be locked, because EnableKit looks up its icon and panel.
    EnableKit(0);
    ShowBoughtKits();
}

void WndChat::CreateKit(const IUISmileKit& kit)
{
    const std::string id = std::to_string(kit.ID());
    Ref<KELController> panel = AddChild(m_kitPanelTemplate, m_groupSmile->Here(), "Kit_" + id);
    panel->View().Open();
    panel->View().SetWidget("Title", kit.Name());
    // Panels start hidden; EnableKit reveals the chosen one.
    panel->View().Disable();
    m_kitPanels.Set(kit.ID(), panel);

    SceneObject& grid = panel->Here().Get<ScrollView>()->Content().Here();
    for (const Ref<IUISmile>& smile : kit.Items())
    {
        Ref<VNController> button = AddChild(m_smileTemplate, grid).As<VNController>();
        // SendSticker reads the index and the tag back from the button, so they must hold the
        // sticker's ID and its sprite's asset name.
        button->View().SetIndex(smile->ID());
        if (Ref<Sprite> sprite = smile->Sprite())
        {
            button->SetTag(sprite->AssetName);
            button->View().SetWidget("Image", sprite);
        }
    }

    Ref<KELController> icon = AddChild(m_kitIconTemplate, m_kitIconsParent, "KitIcon_" + id);
    icon->View().SetIndex(kit.ID());
    icon->View().SetWidget("Image", kit.Sprite());
    m_kitIcons.Set(kit.ID(), icon);
}

// The ID serves as a position in m_smileKits, so the kits must come in the order of their IDs,
// starting at 0 and without gaps.
bool WndChat::OwnsKit(int id) const { return m_smileKits.at(size_t(id))->Status() == Status::Bought; }

void WndChat::EnableKit(int id)
{
    // Choosing the current kit again skips the hiding but still refreshes the price button.
    if (const int previous = std::exchange(m_currentKitPanel, id); previous != id)
    {
        m_kitIcons.At(previous)->View().Deselect();
        m_kitPanels.At(previous)->View().Disable();
    }
    m_kitIcons.At(id)->View().Select();
    m_kitPanels.At(id)->View().Enable();

    KELView& button = m_kitButton->View();
    if (OwnsKit(id))
        return button.Disable();
    Ref<CurrencyValue> price = m_smileKits[size_t(id)]->Price();
    button.SetWidget("Value", NIMBOTools::GetPriceValue(*price));
    button.SetWidget("Icon", NIMBOTools::LoadSprite("Icon_" + price->StringCurrency(), false));
    button.Enable();
}

void WndChat::ShowBoughtKits()
{
    // Goes through the icons, not the kits, because locked kits have no icon.
    for (const auto& [id, icon] : m_kitIcons)
        icon->View().EnableWidget("Icon", OwnsKit(id));
    m_kitButton->View().Perform(OwnsKit(m_currentKitPanel) ? KELViewEvent::Disable : KELViewEvent::Enable);
}

void WndChat::ShowStickerArea(bool shown)
{
    m_groupSmile->View().Perform(shown ? KELViewEvent::Enable : KELViewEvent::Disable);
    m_buttonSmile->View().Perform(shown ? KELViewEvent::Select : KELViewEvent::Deselect, false, true);
    // With offers pending, opening the area puts the shade back at 0, and closing it puts the
    // shade below the strip.
    if (!m_offers.empty())
        MoveShade(!shown);
}

void WndChat::SendSticker(VNController& sticker)
{
    if (!OwnsKit(m_currentKitPanel) || !CheckRoomAccess())
        return;
    ShowStickerArea(false);
    const int id = sticker.View().Index();
    NIMBOTools::DataRequest({DataType::UI, DataKey::SetChatMessage, m_currentTab, sticker.Tag(), id});
    KELGUI::Event(KELEvent::OutgoingChatMessage, {sticker.Tag(), id});
    *m_lastSmileTime = Time().RealTime();
    // Started after the time is stored, since the routine works out its end from it.
    RunRoutine(StickerCoolDown());
}

/// Keeps the sticker button disabled for the rest of the cool-down, which its filling shows.
Routine WndChat::StickerCoolDown()
{
    constexpr double coolDownSeconds = 120;
    // Without an earlier sticker the end is 0, so the loop is skipped and the button is enabled at
    // once.
    const double end = *m_lastSmileTime ? **m_lastSmileTime + coolDownSeconds : 0;
    while (Time().RealTime() < end)
    {
        // Repeated in each frame, so that enabling the button elsewhere does not cut the wait
        // short.
        m_buttonSmile->View().Disable();
        // The filling is the share still to wait: 30 seconds after sending, 90 / 120 = 0.75.
        m_buttonSmileSprite->SetFillAmount(float((end - Time().RealTime()) / coolDownSeconds));
        co_await NextFrame();
    }
    m_buttonSmileSprite->SetFillAmount(0);
    m_buttonSmile->View().Enable();
}
}
