/*
 * Builds the sticker picker: an icon and a panel of stickers for each kit that isn't locked, and
 * one shared button that buys the kit on show. AddKits() creates the views and must run before
 * anything is shown, since ShowKit() and ShowOwned() look the kits up by id in m_kits. A click on
 * an icon switches panels, and a click on the button sends an event with the shown kit's id.
 * ShowOwned() brings the views in line with ownership and can be repeated when that changes.
 */
#include "game/chat/windows/ChatStickers.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/templates/Template.h"
#include "engine/widgets/Sprite.h"
#include "engine/widgets/controls/ScrollView.h"
#include "game/core/values/CurrencyValue.h"
#include "game/interfaces/chat/IChatControllerCommon.h"
#include "game/interfaces/chat/IUISmile.h"
#include "game/interfaces/chat/IUISmileKit.h"
#include "game/interfaces/data/link/Status.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELViewEvent.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/interfaces/ui/PriceTag.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(ChatStickers)

/// View indices in the template.
enum class ChatStickers::Button
{
    BuyKit = 55,
};

void ChatStickers::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("kitButton", m_kitButton)("kitIconsParent", m_kitIconsParent)("kitIconTemplate", m_kitIconTemplate);
    fields("kitPanelTemplate", m_kitPanelTemplate)("smileTemplate", m_smileTemplate);
}

void ChatStickers::OnChildClick(const KELViewEventArgs& e)
{
    // The index is the kit's id, which AddIcon() gave to the icon.
    if (e.Item() == KELItem::SmileKit)
        ShowKit(e.Index());
    else if (e.Item() == KELItem::Button && e.IndexAs<Button>() == Button::BuyKit)
        KELGUI::Event(KELEvent::BuyStickerKit, {m_shownKit});
}

void ChatStickers::AddKits()
{
    // Locked kits get no views and no entry in m_kits, so their ids must not be passed to
    // ShowKit() or Owns().
    for (const Ref<IUISmileKit>& kit : m_chatControllerCommon->SmileKits())
        if (kit->Status() != Status::Locked)
            m_kits.Set(kit->ID(), {kit, AddPanel(*kit), AddIcon(*kit)});
    m_kitButton->View().Open();
    // Needs the kit with the id 0 to be among those just added.
    ShowKit(0);
    ShowOwned();
}

Ref<KELController> ChatStickers::AddPanel(const IUISmileKit& kit)
{
    Ref<KELController> panel = AddChild(m_kitPanelTemplate, Here(), "Kit_" + std::to_string(kit.ID()));
    panel->View().Open();
    panel->View().SetWidget("Title", kit.Name());
    // Panels start out hidden; ShowKit() enables the one that is chosen.
    panel->View().Disable();

    SceneObject& grid = panel->Here().Get<ScrollView>()->Content().Here();
    for (const Ref<IUISmile>& smile : kit.Items())
    {
        // The button is laid out in the scroll view's grid but is a child of the panel, which lets
        // ShowOwned() reach the stickers through Children().
        Ref<VNController> button = panel->AddChild(m_smileTemplate, grid).As<VNController>();
        button->View().SetIndex(smile->ID());
        // A sticker without a sprite still gets its button, but neither tag nor picture.
        if (Ref<Sprite> sprite = smile->Sprite())
        {
            // The tag carries the sprite's name, the text that a chat line consists of when it
            // shows this sticker.
            button->SetTag(sprite->AssetName);
            button->View().SetWidget("Image", sprite);
        }
    }
    return panel;
}

Ref<KELController> ChatStickers::AddIcon(const IUISmileKit& kit)
{
    Ref<KELController> icon = AddChild(m_kitIconTemplate, m_kitIconsParent, "KitIcon_" + std::to_string(kit.ID()));
    icon->View().SetIndex(kit.ID());
    icon->View().SetWidget("Image", kit.Sprite());
    return icon;
}

void ChatStickers::ShowKit(int id)
{
    // Choosing the kit that is already shown skips the switch but still updates the buy button
    // below.
    if (const int previous = std::exchange(m_shownKit, id); previous != id)
    {
        m_kits.At(previous).icon->View().Deselect();
        m_kits.At(previous).panel->View().Disable();
    }
    const Kit& kit = m_kits.At(id);
    kit.icon->View().Select();
    kit.panel->View().Enable();

    KELView& button = m_kitButton->View();
    // There is nothing to buy, so the price isn't filled in either.
    if (Owns(id))
        return button.Disable();
    Ref<CurrencyValue> price = kit.content->Price();
    button.SetWidget("Value", New<PriceTag>(*price));
    button.SetWidget("Icon", NIMBOTools::LoadSprite("Icon_" + price->StringCurrency(), false));
    button.Enable();
}

void ChatStickers::ShowOwned()
{
    for (const auto& [id, kit] : m_kits)
    {
        kit.icon->View().EnableWidget("Icon", Owns(id));
        // Stickers of a kit that the player doesn't own stay in the panel but are disabled, so he
        // can look through it before buying.
        for (const Ref<KELController>& sticker : kit.panel->Children())
            sticker->View().Perform(Owns(id) ? KELViewEvent::Enable : KELViewEvent::Disable);
    }
    // The buy button is shared, so only the kit on show decides about it.
    m_kitButton->View().Perform(OwnsShownKit() ? KELViewEvent::Disable : KELViewEvent::Enable);
}

// The status is asked anew each time and not stored. SmileKit reports Bought both for kits in the
// profile and for free ones, so free kits count as owned.
bool ChatStickers::Owns(int id) const { return m_kits.At(id).content->Status() == Status::Bought; }
}
