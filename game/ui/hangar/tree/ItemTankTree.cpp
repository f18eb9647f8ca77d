/*
 * Draws a vehicle's card in the research tree from the vehicle's status, price and sale and from
 * the player's balance. Setup stores the vehicle and calls UpdateUI, which can run again at any
 * time to redraw the same vehicle, or clears the card when there is none. The drawing has three
 * steps: the colours, the markers of the state, and the button or progress bar for the next
 * purchase. Clicks on the card's children go out through the action m_onEyeToggled.
 */
#include "game/ui/hangar/tree/ItemTankTree.h"

#include "engine/base/Format.h"
#include "engine/base/objects/Creatable.h"
#include "engine/base/text/Text.h"
#include "engine/resources/Fields.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Sprite.h"
#include "engine/widgets/drawing/Atlas.h"
#include "game/core/values/Currency.h"
#include "game/core/values/CurrencyType.h"
#include "game/core/values/CurrencyValue.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/IUIUnit.h"
#include "game/interfaces/data/link/Status.h"
#include "game/interfaces/ui/KELAnimationEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELTools.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/ui/framework/core/VNController.h"
#include "game/ui/framework/views/KELAnimation.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"
#include "game/ui/hangar/vehicle/VehicleAction.h"
#include "game/ui/hangar/vehicle/VehiclePicture.h"
#include "game/ui/hangar/vehicle/parameters/PlaceThumb.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(ItemTankTree)

namespace
{
std::string CardName(const std::string& name)
{
    // A name of 14 characters stays whole. One of 15 becomes its first 14 and three dots, so the
    // result can be longer than the name.
    constexpr size_t longest = 14;
    return CountCharacters(name) > longest ? Characters(name, 0, longest) + "..." : name;
}
}

void ItemTankTree::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("eye", m_eye)("tmpSprite", m_tmpSprite);
    fields("normalLabelColor", m_normal.label)("normalFrameColor", m_normal.frame);
    fields("normalUpColor", m_normal.up)("normalDownColor", m_normal.down);
    fields("premiumLabelColor", m_premium.label)("premiumFrameColor", m_premium.frame);
    fields("premiumUpColor", m_premium.up)("premiumDownColor", m_premium.down);
}

void ItemTankTree::Setup(KELParams& param)
{
    m_content = param.Get<IUIUnit>();
    UpdateUI(param.Bool());
}

void ItemTankTree::OnChildClick(const KELViewEventArgs& e)
{
    VNController::OnChildClick(e);
    // Each click reports true, so a second click doesn't mean that the eye was switched off.
    m_onEyeToggled(*this, true);
}

void ItemTankTree::UpdateUI(bool messageBox)
{
    if (!m_content)
        return Clear();
    View().EnableWidget("Text", false);
    for (const char* name : {"Name", "Image", "GradientTank"})
        View().EnableWidget(name, true);
    View().SetWidget("Image", VehiclePicture(*m_content));
    View().SetWidget("Name", CardName(m_content->Name()));
    View().SetWidget("Level", m_content->Level());
    View().SetWidget("Rank", "UI_RankTree");
    ShowColours();
    ShowMarkers(messageBox);
    ShowNextStep();
}

void ItemTankTree::Clear()
{
    for (const char* name : {"Name", "Image", "GradientTank", "GradientPrice"})
        View().EnableWidget(name, false);
    // A selected card keeps its present level and frame colours; ShowColours spares the frame in
    // the same way.
    if (View().IsSelected())
        return;
    View().SetWidget("Level", m_normal.label);
    View().SetWidget("Frame", m_normal.frame);
}

/// Premium chooses the colours of frame, bands and name; ownership chooses the background.
void ItemTankTree::ShowColours()
{
    const Palette& palette = m_content->IsPremium() ? m_premium : m_normal;
    const Colour frame = KELTools::SetAlpha(palette.frame, 1);
    if (!View().IsSelected())
        View().SetWidget("Frame", frame);
    // The frame may have been skipped above because the card is selected. The Deselect animation
    // therefore gets the palette's colour as well, so that the frame can take it on later.
    View().SetAnimationValue(
        KELAnimationEvent::Deselect, KELAnimationType::Color, {frame.r, frame.g, frame.b, frame.a});
    View().SetWidget("FrameS", frame);
    View().SetWidget("Up", KELTools::SetAlpha(palette.up, 1));
    View().SetWidget("Down", KELTools::SetAlpha(palette.down, 1));
    View().SetWidget("Name", palette.label);
    // A bought vehicle that isn't premium has the premium frame colour behind a normal frame. A
    // premium vehicle that isn't bought has it the other way round.
    View().SetWidget(
        "Background", KELTools::SetAlpha((m_content->Status() == Status::Bought ? m_premium : m_normal).frame, 1));
}

void ItemTankTree::ShowMarkers(bool messageBox)
{
    const bool isLocked = m_content->Status() == Status::Locked;
    const bool isBought = m_content->Status() == Status::Bought;
    // This relies on the order of the Status values: before Examined, the ribbon shows the
    // discount on experience instead of that on the price.
    const bool isResearchSale = m_content->Status() < Status::Examined;
    View().SetWidget("PriceIcon",
        isLocked ? NIMBOTools::LoadSprite("Icon_Lock") : NIMBOTools::GetPriceIcon(m_content->CurrentPrice()->Type()));
    View().SetWidget("PriceValue", "");
    // In a message box the price band stays even for a bought vehicle.
    View().EnableWidget("GradientPrice", messageBox || !isBought);
    View().EnableWidget("Locked", isLocked);
    View().EnableWidget("LblLocked", isLocked);
    View().EnableWidget("Bought", isBought);
    View().EnableWidget("Angel", m_content->IsPremium());
    View().EnableWidget("Ribbon", m_content->SaleExists());
    // The discounts are shares of 1, so 0.25 gives "-25%".
    View().SetWidget("RibbonText",
        Format("-{0}%", (isResearchSale ? m_content->SalePercentDiscountExp() : m_content->SalePercent()) * 100));
}

void ItemTankTree::ShowNextStep()
{
    const Status status = m_content->Status();
    const bool isOnOffer = status == Status::Unlocked || status == Status::Examined;
    // A sale price takes the place of the current one in all that follows: whether the player can
    // afford it, the bar and the text.
    Ref<CurrencyValue> price = m_content->SalePrice() ? m_content->SalePrice() : m_content->CurrentPrice();
    const Decimal balance = BalanceIn(price->Type());
    const bool isAffordable = balance >= price->Amount();
    // Open and Progress exclude each other, and both are off for a vehicle that isn't on offer.
    View().EnableWidget("Open", isOnOffer && isAffordable);
    View().EnableWidget("Progress", isOnOffer && !isAffordable);
    View().EnableWidget("LblButton", isOnOffer);
    // This has to stand before the return below, because a locked vehicle isn't on offer but its
    // label must still name the vehicle that it needs.
    if (const Ref<IUIUnit> missing = MissingVehicle(*m_maindata, *m_content))
        View().SetWidget("LblLocked", KELGUI::Localize("UI_NeedsVehicle", missing->Name()));
    if (!isOnOffer)
        return;
    if (isAffordable)
        return View().SetWidget("LblButton", "UI_Open");

    // The share is cut to hundredths, not rounded, so a nearly full bar doesn't look complete. A
    // balance of 1999 for a price of 2000 gives 0.9995, which becomes 0.99.
    const float share = std::trunc(SetProgressBar(price->Type(), price->Amount()) * 100) / 100;
    View().SetWidget("Bar", share);
    PlaceThumb(View(), share);
    View().SetWidget("LblButton", KELTools::CurrencyFormat(balance) + "/" + KELTools::CurrencyFormat(price->Amount()));
}

Decimal ItemTankTree::BalanceIn(CurrencyType currency) const
{
    // A currency other than these three counts as an empty balance, without a question to the
    // profile. A price in it therefore can't be afforded unless it is zero.
    const bool isSpendable =
        currency == CurrencyType::Silver || currency == CurrencyType::Gold || currency == CurrencyType::Exp;
    return isSpendable ? m_profile->Balance().Item(currency).Amount() : Decimal();
}

float ItemTankTree::SetProgressBar(CurrencyType currency, const Decimal& amount) const
{
    // A zero amount gives 0 instead of a division by zero. The result has no upper limit: a
    // balance of 300 against an amount of 200 gives 1.5.
    return amount.IsZero() ? 0 : BalanceIn(currency).ToFloat() / amount.ToFloat();
}
}
