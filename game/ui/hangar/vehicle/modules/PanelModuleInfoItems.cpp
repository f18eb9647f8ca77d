/*
 * Fills the panel for the consumable template now picked and turns a press of its button into an
 * order. ShowConsumable writes title and lines, then lets ShowOffer or ShowOwned dress the button,
 * depending on the item's status. These leave state behind for the press: m_needVIP sends it to
 * the bank, and m_price goes into the confirmation box. OnConsumableButton reads the status afresh
 * and sets m_count before it orders or asks, since OrderConsumable sends that count along.
 */
#include "game/ui/hangar/vehicle/modules/PanelModuleInfo.h"

#include "engine/base/App.h"
#include "engine/base/Format.h"
#include "engine/base/maths/Decimal.h"
#include "engine/widgets/Font.h"
#include "engine/widgets/Sprite.h"
#include "game/core/values/Clamper.h"
#include "game/core/values/CurrencyValue.h"
#include "game/core/values/Setting.h"
#include "game/interfaces/data/DataKey.h"
#include "game/interfaces/data/DataType.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/IUIParameter.h"
#include "game/interfaces/data/IUIUnit.h"
#include "game/interfaces/data/consumables/ConsumableSlotType.h"
#include "game/interfaces/data/consumables/IUIConsumable.h"
#include "game/interfaces/data/consumables/SlotKinds.h"
#include "game/interfaces/data/link/Status.h"
#include "game/interfaces/economy/DonationType.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELDebug.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELTools.h"
#include "game/interfaces/ui/MessageBoxType.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/hangar/vehicle/ButtonPrice.h"

using namespace engine;

namespace KV
{
// The panel while it shows a consumable, a paint, wheels or a body part

void PanelModuleInfo::ShowConsumable()
{
    Ref<IUIConsumable> item = m_ui->CurrentTemplateConsumable();
    if (!item)
        return KELDebug::Log(KELDebug::Source::Temp, "RETURNING");

    // The name is localized by hand here because, once joined with the ID, the text is no longer a
    // key.
    const bool showsID = App::IsDevelopment() && OutlastsSale(item->SlotType());
    View().SetWidget("Title", showsID ? Format("{0}: {1}", KELGUI::Localize(item->Name()), item->ID()) : item->Name());
    ShowFace(Face::Item);
    ShowConsumableLines(*item);

    const Status status = m_ui->CurrentUnit()->GetConsumableStatus(item->ID());
    // Only ShowOffer raises this flag again. Without the reset, an owned item shown after a
    // premium offer would still send the press to the bank.
    m_needVIP = false;
    m_buttonBuy->SetSound(SoundOf(*item, status));
    // This caption is a default. ShowOffer and ShowOwned overwrite it for a replacement or a sale,
    // so it has to be written before they run.
    m_buttonBuy->SetText(m_ui->CurrentSlotType() == ConsumableSlotType::Camouflages ? "UI_Paint" : "UI_Select");
    if (status == Status::Unlocked)
        ShowOffer(*item);
    else if (status == Status::Installed || status == Status::Bought)
        ShowOwned(*item, status);
}

void PanelModuleInfo::ShowConsumableLines(const IUIConsumable& item)
{
    // Serves as the index of the next line while lines are added, and as the number of lines to
    // keep at the end.
    size_t count = 0;
    // The test is on the localized text, so a key that translates to nothing takes up no line. For
    // paints the item's own description decides whether there is a line, though the text shown is
    // a common one.
    if (!KELGUI::Localize(item.Description()).empty())
        ShowLine(count++,
            m_ui->CurrentSlotType() == ConsumableSlotType::Camouflages ? "UI_Paint_Description" : item.Description(),
            "");
    for (const Ref<IUIParameter>& parameter : m_ui->CTCParameters())
    {
        if (parameter->DeltaPercent() == 0)
            continue;
        const Setting name = parameter->ParameterName();
        const float change = parameter->OrigDeltaValue();
        // A minus comes with the number itself, so only gains need a sign added: 12.5 becomes
        // "+12.5", or "+12.5%" for damage absorption, and -3 stays "-3".
        const std::string value =
            Format("{0}{1:0.#}{2}", change > 0 ? "+" : "", change, name == Setting::DefaultDamageAbsorption ? "%" : "");
        // The Cooldown line is written and counted like the others, but switched inactive.
        ShowLine(count++, "UI_Parameter_" + NameOf(name), value).Here().SetActive(name != Setting::Cooldown);
    }
    if (!KELGUI::Localize(item.Duration()).empty())
        ShowLine(count++, "UI_Parameter_Duration", item.Duration());
    KeepLines(count);
}

/// An item that takes another one's slot costs the difference, which may be a gain.
void PanelModuleInfo::ShowOffer(const IUIConsumable& item)
{
    Ref<IUIConsumable> held = m_ui->GetCurrentSlotConsumable();
    // A paint never counts as a replacement, nor does an item with the same ID as the one in the
    // slot.
    const bool replaces = !IsPaint(item.SlotType()) && held && held->ID() != item.ID();
    // With a new item at 500 and a held load of 3 that sells at 100 each, the price is 500 - 300 =
    // 200. At 200 each it is -100, a gain. If the two currencies differ, the amounts can't be
    // offset and the full price stands, though the button still says that it replaces.
    Decimal price = item.CurrentPrice()->Amount();
    if (replaces && held->SellPrice()->Type() == item.CurrentPrice()->Type())
        price -= held->SellPrice()->Amount() * held->Amount()->Whole();   // the server refunds the whole load
    // Signed from the player's side of the till: positive is paid, negative is received. ShowOwned
    // keeps to the same convention.
    m_price = New<CurrencyValue>(item.CurrentPrice()->Type(), price);

    m_needVIP = item.IsVip() && !m_profile->IsVip();
    ShowButtonFace(replaces ? m_btnBgrRed : m_btnBgrYellow);
    if (replaces)
        m_buttonBuy->SetText("UI_Replace");
    // The account comes before the price: while it is lacking, the button names it instead of any
    // amount, even if the item would be free or bring a gain.
    if (m_needVIP)
    {
        m_buttonBuy->SetValue("UI_PremiumAccount");
        m_buttonBuy->SetIcon(NIMBOTools::LoadSprite("icon_premium"));
    }
    else if (price.IsZero())
    {
        m_buttonBuy->SetValue("UI_Free");
        m_buttonBuy->SetIcon(NIMBOTools::EmptySprite());
    }
    else if (price.IsNegative())
    {
        // The sign is turned round for display, so a price of -100 is formatted from 100 with a
        // plus in front.
        m_buttonBuy->SetValue("+" + KELTools::CurrencyFormat(-price));
        m_buttonBuy->SetIcon(item.CurrentPrice()->Type());
    }
    else
        m_buttonBuy->SetPrice({item.CurrentPrice()->Type(), price});
    // An installed paint shown earlier may have left the button disabled.
    m_buttonBuy->View().Enable();
}

/// Paints stay the player's and are put on for free; everything else can be sold.
void PanelModuleInfo::ShowOwned(const IUIConsumable& item, Status status)
{
    KELView& button = m_buttonBuy->View();
    if (!IsPaint(item.SlotType()))
    {
        // Stored negative because the player receives it, while the button below shows the plain
        // amount.
        m_price = New<CurrencyValue>(item.SellPrice()->Type(), -item.SellPrice()->Amount());
        ShowButtonFace(m_btnBgrRed);
        if (status == Status::Bought)
            m_buttonBuy->SetText("UI_MB_Sell");
        m_buttonBuy->SetValue(KELTools::CurrencyFormat(item.SellPrice()->Amount()));
        m_buttonBuy->SetIcon(item.SellPrice()->Type());
    }
    else if (status == Status::Bought)
    {
        ShowButtonFace(m_btnBgrYellow);
        m_buttonBuy->SetValue("UI_Install");
        m_buttonBuy->SetIcon(NIMBOTools::EmptySprite());
    }
    else
    {
        // A paint already on the vehicle leaves nothing to do, so this branch returns with the
        // button disabled and skips the Enable at the end.
        button.SetWidget("Background", NIMBOTools::LoadSprite("Button_Basic"));
        button.SetWidget("TextAll", "UI_Painted");
        ShowWideCaption(true);
        return button.Disable();
    }
    button.Enable();
}

// The sale sound needs both a bought item and a sellable slot type, and that type is the one
// selected in the interface, not the item's own. Everything else sounds by the currency of the
// buying price, silver or not.
int PanelModuleInfo::SoundOf(const IUIConsumable& item, Status status) const
{
    constexpr int saleSound = 5, goldSound = 15;
    static const std::set sellable{
        ConsumableSlotType::VisualModules, ConsumableSlotType::Wheels, ConsumableSlotType::Consumables};
    if (status == Status::Bought && sellable.contains(m_ui->CurrentSlotType()))
        return saleSound;
    return item.CurrentPrice()->IsSilver() ? silverSound : goldSound;
}

/// A sale asks first. Quick clicks would otherwise sell what they have just bought, or what the vehicle carried.
void PanelModuleInfo::OnConsumableButton()
{
    // Relies on the flag from the last display. The press opens the premium offer and orders
    // nothing.
    if (m_needVIP)
        return NIMBOTools::DataRequest({DataKey::GetBankItems, DataType::UI, DonationType::Premium, true});
    const Ref<IUIConsumable> item = m_ui->CurrentTemplateConsumable();
    if (!item)
        return;
    // Asked again rather than remembered from the display, as the status may have changed since
    // the button was drawn.
    const bool isOwned = m_ui->CurrentUnit()->GetConsumableStatus(item->ID()) != Status::Unlocked;
    // A sale is an order for -1 and a purchase one for 1, so both can travel in the same event.
    m_count = isOwned ? -1 : 1;
    // What the player stands to lose: the item itself in a sale, otherwise whatever fills the
    // slot. With an empty slot, or with a paint, nothing is lost and the order goes out without a
    // question.
    const Ref<IUIConsumable> sold = isOwned ? item : m_ui->GetCurrentSlotConsumable();
    if (!sold || IsPaint(item->SlotType()))
        return OrderConsumable();
    KELGUI::Event(KELEvent::MessageBox,
        {MessageBoxType::SellGoods, sold->Name(), isOwned ? SaleQuestion(*item) : ReplacementQuestion(*item),
            isOwned ? "UI_MB_Sell" : "UI_Replace", "UI_Cancel", m_price});
}

/// Supplies are sold one by one.
std::string PanelModuleInfo::SaleQuestion(const IUIConsumable& item) const
{
    const Ref<IUIConsumable> own = m_ui->GetUnitConsumable(item.ID());
    // Without an entry on the unit the count falls back to 1, which picks the plain question. With
    // 3 carried, the text says that one of 3 is sold.
    const int carried = own ? own->Amount()->Whole() : 1;
    return carried > 1 ? KELGUI::Localize("UI_MB_SellOneOf_Text", carried) : "UI_MB_SellGoods_Text";
}

/// Names the new item, since the price below is for both: what it costs, less what the old one brings.
std::string PanelModuleInfo::ReplacementQuestion(const IUIConsumable& item) const
{
    return KELGUI::Localize("UI_MB_ReplaceGoods_Text", KELGUI::Localize(item.Name()));
}

void PanelModuleInfo::OrderConsumable()
{
    // The template is read anew, and if there is none by now, no order is sent. The event also
    // carries sales, which the sign of m_count tells apart.
    if (Ref<IUIConsumable> item = m_ui->CurrentTemplateConsumable())
        KELGUI::Event(KELEvent::BuyConsumable, {item->ID(), m_ui->CurrentSlotID(), m_count, item->SlotType()});
}
}
