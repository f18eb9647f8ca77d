/*
 * Shows one piece of content as a card in the hangar. Set stores the content and its slot type and
 * calls UpdateUI, which builds a CardFace and hands its parts to the Show methods. These also hide
 * what the face leaves out, so a card can change from one kind of content to another. For
 * temporary goods the card then updates its timer every second from the same face.
 */
#include "game/ui/hangar/vehicle/ItemBottom.h"

#include "engine/base/Format.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/widgets/LayoutRect.h"
#include "engine/widgets/Sprite.h"
#include "game/core/values/CurrencyValue.h"
#include "game/interfaces/data/IUIUnit.h"
#include "game/interfaces/data/consumables/IUIConsumable.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELDebug.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELTools.h"
#include "game/interfaces/ui/KELUpdateType.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/ui/framework/pages/NIMBOManager.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELWidget.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(ItemBottom)

void ItemBottom::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("sizeImage", m_sizeImage);
}

void ItemBottom::Set(KELParams& param)
{
    m_content = param.Get<IUIItemBottom>();
    // Has to be stored before UpdateUI, which picks the sound by it.
    m_type = param.Get<ConsumableSlotType>();
    UpdateUI();
}

void ItemBottom::Clear()
{
    for (const char* name : {"Name", "Image", "GradientTank", "GradientExp", "GradientPrice"})
        View().EnableWidget(name, false);
}

void ItemBottom::UpdateUI()
{
    if (!m_content)
        return Clear();
    // Built anew at each update, because the status and price of goods depend on the current
    // vehicle.
    m_face = CardFace::Of(m_content, m_ui->CurrentUnit());
    View().SetWidget("Background", NIMBOTools::LoadSprite(m_face.background));
    View().SetWidget("Name", m_face.name);
    View().EnableWidget("Name", !m_face.name.empty());
    // The discount is a fraction: 0.25 is shown as -25%.
    View().SetWidget("DiscountValue", Format("-{0}%", m_face.discount * 100));
    View().EnableWidget("DiscountIcon", m_face.discount > 0);
    ShowPicture();
    ShowVehicle();
    ShowPlace();
    ShowGoods();
    UpdateSound();
}

/// The widget "GoodsIcon" shows an icon in the picture's place.
void ItemBottom::ShowPicture()
{
    KELWidget& image = *View().GetWidget("Image");
    // An icon is drawn smaller by m_sizeImage on each side: with 20, a picture 100 wide becomes 60
    // wide.
    const float inset = m_face.isIcon ? m_sizeImage : 0;
    image.Set(m_face.picture);
    // An icon's image is made transparent rather than disabled, since "GoodsIcon" draws the same
    // sprite.
    image.SetAlpha(m_face.isIcon ? 0 : 1);
    image.Rect().SetOffsetMin({inset, inset});
    image.Rect().SetOffsetMax({-inset, -inset});
    View().EnableWidget("Image", bool(m_face.picture));
    // The empty sprite removes an icon left from earlier content.
    View().SetWidget("GoodsIcon", m_face.isIcon && m_face.picture ? m_face.picture : NIMBOTools::EmptySprite());
}

void ItemBottom::ShowVehicle()
{
    const bool isVehicle = !m_face.classIcon.empty();
    View().EnableWidget("GradientTank", isVehicle);   // class and level
    // Other content has no icon name to load a sprite by.
    if (isVehicle)
        View().SetWidget("Type", NIMBOTools::LoadSprite(m_face.classIcon), true);
    View().SetWidget("Level", KELTools::GetRomanNumber(m_face.level));
    View().SetWidget("ExpValue", Format("x{0}", m_face.experienceFactor));
    // A factor of 1 changes nothing and is also the default for content without one, so it is
    // hidden.
    View().EnableWidget("GradientExp", m_face.experienceFactor != 1);
    UpdateRed(!m_face.warning.empty(), m_face.warning);
}

void ItemBottom::UpdateRed(bool isShown, const std::string& text)
{
    View().SetWidget("RedText", isShown ? text : "");
    View().EnableWidget("GradientRed", isShown);
}

void ItemBottom::ShowPlace()
{
    View().EnableWidget("Slot_BuyTank", m_face.isFreePlace);
    View().EnableWidget("Slot_BuySlot", m_face.isPlaceForSale);
    // The wording depends on the mode alone; whether the place is shown was settled above.
    View().EnableWidget("Slot_BuyTank_Text", !NIMBOManager::IsBattle());
    View().EnableWidget("Slot_Free_Text", NIMBOManager::IsBattle());
}

void ItemBottom::ShowGoods()
{
    View().EnableWidget("Cons_Bought", m_face.isInStock);
    View().EnableWidget("Cons_Installed", m_face.isInstalled);
    // Temporary goods have no price, but the timer needs the same band.
    View().EnableWidget("GradientPrice", m_face.price || m_face.isTemporary);
    View().SetWidget("PriceTimer", "");
    UpdatePrice();
    // Content that is not temporary also switches off the updates that earlier content may have
    // needed.
    EnableUpdate(m_face.isTemporary);
    // Shows the time at once instead of after the first second. It comes after the band is
    // enabled, because UpdateTimer may hide it again.
    if (m_face.isTemporary)
        UpdateTimer();
}

void ItemBottom::UpdatePrice()
{
    // Without a price both widgets are emptied, so that no old price stands beside the timer.
    const Ref<CurrencyValue> price = m_face.price;
    View().SetWidget("PriceIcon", price ? NIMBOTools::GetPriceIcon(price->Type()) : NIMBOTools::EmptySprite());
    View().SetWidget("PriceValue", price ? KELTools::CurrencyFormat(price->Amount()) : "");
}

void ItemBottom::UpdateTimer()
{
    // The owned item can be missing although the status says it is there; the error names the slot
    // type and id, and the timer stays as it is.
    if (!m_face.bought)
        return KELDebug::Error(KELDebug::Source::Temp,
            "UserConsumable {0} has 'Installed' status, but IUIUnit.GetBoughtConsumable returns NULL",
            Format("{0} {1}", m_type, m_content->ID()));
    const int seconds = m_face.bought->LifeTime();
    // With no seconds left the whole band goes, not just the text.
    if (seconds == 0)
        View().EnableWidget("GradientPrice", false);
    constexpr TimeFormat format{
        .periodsCount = 3, .shortening = true, .showZeros = true, .alwaysTwoDigits = false, .dots = true};
    View().SetWidget("PriceTimer", seconds == 0 ? "" : KELTools::GetTimeString(seconds, format));
}

void ItemBottom::UpdateEventHandler(KELUpdateType type)
{
    // Other kinds of update are ignored, as the timer counts in whole seconds.
    if (type == KELUpdateType::Sec1)
        UpdateTimer();
}

void ItemBottom::UpdateSound()
{
    using enum ConsumableSlotType;
    // A slot type that is not listed leaves the card's sound unchanged.
    static const std::map<ConsumableSlotType, int> sounds = {
        {None, 1}, {Consumables, 1}, {Upgrade, 1}, {Camouflages, 7}, {Wheels, 8}, {VisualModules, 9}};
    if (auto sound = sounds.find(m_type); sound != sounds.end())
        SetSound(sound->second);
}
}
