/*
 * Fills one product card of the bank and turns clicks on it into events. OnSetup stores the
 * product before anything else, because the Show methods, the update handler and the click handler
 * all read it from m_content. A card may be set up again for another product, so each setup has to
 * undo what the last one showed. ShowCountdown decides whether the one-second updates run, and
 * those updates call it again until the timer turns negative.
 */
#include "game/ui/hangar/shop/ItemDonation.h"

#include "engine/base/Format.h"
#include "engine/base/maths/Decimal.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/widgets/Sprite.h"
#include "game/core/values/CurrencyType.h"
#include "game/core/values/CurrencyValue.h"
#include "game/interfaces/economy/DonationType.h"
#include "game/interfaces/economy/IUIBankItem.h"
#include "game/interfaces/economy/TypeProductLabel.h"
#include "game/interfaces/ui/KELAnimationEvent.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELTools.h"
#include "game/interfaces/ui/KELUpdateType.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"
#include "game/ui/framework/views/KELWidget.h"
#include "game/ui/hangar/shop/PriceLabel.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(ItemDonation)

namespace
{
constexpr KELAnimationEvent cardAppears = KELAnimationEvent::Custom4;
}

void DonationTypeColor::Fields(FieldList& fields)
{
    fields("frame", frame)("background", background)("rays", rays)("gradient", gradient);
}

void ItemDonation::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("button", m_button)("btnInfo", m_btnInfo)("donationTypeColor", m_donationTypeColor);
}

void ItemDonation::OnSetup(KELParams& param)
{
    m_content = param.Get<IUIBankItem>();
    m_button->View().SetIndex(View().Index());
    m_btnInfo->Here().SetActive(m_content->ContainsInfo());
    View().PlayAnimation(cardAppears);
    View().SetWidget("Title", m_content->Title());
    ShowColours();
    ShowPicture();
    // ShowBonus and ShowDiscount only switch these on, so they are switched off first; otherwise a
    // reused card would keep the ribbon or the crossed title of its former product.
    for (const char* name : {"Ribbon", "TitleCross", "Discount"})
        View().EnableWidget(name, false);
    // A ribbon takes precedence: a product with both gets no crossed title and no discount value.
    if (m_content->HasRibbon())
        ShowBonus();
    else if (m_content->HasDiscount())
        ShowDiscount();
    ShowPrice();
    ShowLabel();
    ShowCountdown();
}

void ItemDonation::ShowColours()
{
    // A type one before silver gives -1, which becomes the largest size_t and is cut down to the
    // last entry below, as is any type past the end. The list needs at least one entry, or at()
    // throws.
    const auto place = size_t(int(m_content->Type()) - int(DonationType::Silver));   // huge for those before silver
    const DonationTypeColor& colours = m_donationTypeColor.at(std::min(place, m_donationTypeColor.size() - 1));
    View().SetWidget("Frame", colours.frame);
    View().SetWidget("BackgroundReward", colours.background);
    View().SetWidget("rays", colours.rays);
    View().SetWidget("gradient", colours.gradient);
}

/// Premium time is a crown with the number of days.
void ItemDonation::ShowPicture()
{
    constexpr int secondsPerDay = 86'400;
    // Premium has no entry because the method returns before the lookup. For any other type
    // without an entry at() throws, so a new type needs its icon here.
    static const std::map<DonationType, const char*> titleIcons = {{DonationType::Actions, "Icon_Actions"},
        {DonationType::Units, "Icon_Technics"}, {DonationType::Silver, "Icon_Silver"},
        {DonationType::Gold, "Icon_Gold"}, {DonationType::Kit, "Icon_Kit"}};
    const bool isPremium = m_content->Type() == DonationType::Premium;
    // Both kinds of widget are set either way, since a reused card may change between premium time
    // and another product.
    for (const char* name : {"forVip", "PremiumBgr", "IconBig"})
        View().EnableWidget(name, isPremium);
    View().EnableWidget("TitleIcon", !isPremium);
    View().EnableWidget("Image", !isPremium);
    // Whole days only, as the division drops the rest: 604,800 s give 7, and 100,000 s give 1.
    // With a discount the full number of days is shown instead.
    if (isPremium)
        return View().SetWidget("TextVip",
            m_content->HasDiscount() ? m_content->DiscountFullDays() : m_content->VipSeconds() / secondsPerDay);

    View().SetWidget("TitleIcon", NIMBOTools::LoadSprite(titleIcons.at(m_content->Type())));
    // The height is read before the sprite changes, and the new size is scaled back to it. If it
    // was 200 and the picture is now 300 by 400, the factor 200 / 400 makes it 150 by 200. The
    // width follows the picture's proportions.
    KELWidget& picture = *View().GetWidget("Image");
    const float height = picture.Size().y;
    picture.Set(m_content->Sprite(), true);
    picture.SetSize(picture.Size() * (height / picture.Size().y));
}

/// A vehicle's ribbon holds its old price.
void ItemDonation::ShowBonus()
{
    // Needs ribbon content, which is read without a check. For a kit the amount is a percentage,
    // so 30 becomes "30%" and no currency icon is passed.
    const CurrencyValue& bonus = *m_content->RibbonContent();
    const std::string amount = KELTools::CurrencyFormat(bonus.Amount());
    const std::string icon = "Icon_" + NameOf(bonus.Type());
    View().EnableWidget("RibbonCross", m_content->Type() == DonationType::Units);
    if (m_content->Type() == DonationType::Kit)
        SetRibbon("UI_Gratis", amount + "%", "", "tag_green");
    else if (m_content->Type() == DonationType::Units)
        SetRibbon("UI_PremUnit_Sale", amount, icon, "tag_red");
    else
        SetRibbon("UI_Gratis", amount, icon, "tag_green");
}

// Puts the gain on the ribbon and then, except for Actions, crosses out the title and shows the
// full value beside it. It reads RibbonContent as well as DiscountContent, so a discounted product
// needs the former even though HasRibbon was false.
void ItemDonation::ShowDiscount()
{
    const bool isPremium = m_content->Type() == DonationType::Premium;
    auto inDays = [](int days) { return Format("{0} {1}", days, KELTools::GetLocatizedDays(days, false, true)); };
    const Decimal& gain = m_content->RibbonContent()->Amount();
    // Premium time counts its gain in days, other products as a fraction: 0.25 becomes "25%". A
    // gain of zero leaves the value empty and changes the ribbon's text to "UI_Action".
    const std::string gainText = isPremium ? inDays(gain.ToInt()) : Format("{0}%", (gain * 100).ToInt());
    SetRibbon(gain.IsZero() ? "UI_Action" : "UI_Gratis", gain.IsZero() ? "" : gainText, "", "tag_red");
    if (m_content->Type() == DonationType::Actions)
        return;

    View().EnableWidget("TitleCross", true);
    View().EnableWidget("Discount", true);
    // Days have no currency, so premium time gets the empty sprite here and a text with the word
    // for days below.
    View().SetWidget("DiscountIcon", NIMBOTools::LoadSprite(isPremium ? "Empty" : "Icon_" + NameOf(m_content->Type())));
    View().SetWidget("DiscountValue",
        isPremium ? inDays(m_content->DiscountFullDays())
                  : KELTools::CurrencyFormat(m_content->DiscountContent()->Amount()));
}

// Sets each part on every call, so a second ribbon on the same card keeps nothing of the first. An
// empty value blanks its text, and an empty icon hides the widget instead of loading a sprite
// without a name.
void ItemDonation::SetRibbon(
    const std::string& text, const std::string& value, const std::string& icon, const std::string& background)
{
    View().EnableWidget("Ribbon", true);
    View().SetWidget("Ribbon", NIMBOTools::LoadSprite(background));
    View().SetWidget("RibbonText", text);
    View().SetWidget("RibbonValue", value);
    View().EnableWidget("RibbonIcon", !icon.empty());
    if (!icon.empty())
        View().SetWidget("RibbonIcon", NIMBOTools::LoadSprite(icon));
}

void ItemDonation::ShowPrice()
{
    constexpr float besideIcon = -32;
    KELView& button = m_button->View();
    // An Actions card leads elsewhere instead of selling, so it returns before the price is read.
    // The text moves to 0 because no icon stands next to it.
    if (m_content->Type() == DonationType::Actions)
    {
        button.SetWidget("Text", "");
        button.SetWidget("Icon", NIMBOTools::EmptySprite());
        button.GetWidget("Value")->SetPosX(0);
        return button.SetWidget("Value", "UI_ProceedLower");
    }
    // A vehicle priced in experience is researched, not bought; only the caption differs.
    const bool isResearch = m_content->Type() == DonationType::Units && m_content->Price()->Type() == CurrencyType::Exp;
    button.SetWidget("Text", isResearch ? "UI_Research" : "UI_Buy");
    // The price string is used only when the amount is zero; see the constructor of PriceLabel.
    PriceLabel(*m_content->Price(), m_content->PriceString()).ShowOn(button, "Value", "Icon", besideIcon);
}

void ItemDonation::ShowLabel()
{
    const TypeProductLabel label = m_content->ProductLabel();
    View().EnableWidget("BackgroundPopular", label != TypeProductLabel::None);
    if (label == TypeProductLabel::None)
        return;
    // Every label other than BestValue gets the red background.
    View().SetWidget("BackgroundPopular",
        NIMBOTools::LoadSprite(label == TypeProductLabel::BestValue ? "highlight_green" : "highlight_red"));
    View().SetWidget("TextLabel", "UI_" + NameOf(label));
}

// A negative timer means no countdown: the text is cleared and the updates stop until the next
// OnSetup. Zero still counts as running, so the last second is shown.
void ItemDonation::ShowCountdown()
{
    const int left = m_content->Timer();
    m_button->View().SetWidget("Time", left >= 0 ? CountdownText(left) : "");
    EnableUpdate(left >= 0);
}

void ItemDonation::UpdateEventHandler(KELUpdateType type)
{
    if (type == KELUpdateType::Sec1)
        ShowCountdown();
}

// A click on the info button, or anywhere on a kit, is passed on as a click on the card itself.
// Actions send a transition event whose number is 1 if the image name contains "Decal" and 0 if
// not. Anything else asks to buy the product by its string ID.
void ItemDonation::OnChildClick(const KELViewEventArgs& e)
{
    if (&e.controller == &*m_btnInfo || m_content->Type() == DonationType::Kit)
        View().Click();   // the bank window shows the details
    else if (m_content->Type() == DonationType::Actions)
        KELGUI::Event(KELEvent::BankSpecialTransition, {int(m_content->Image().find("Decal") != std::string::npos)});
    else
        KELGUI::Event(KELEvent::BankBuyProductId, {m_content->StringID()});
}
}
