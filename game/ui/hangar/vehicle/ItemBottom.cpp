#include "game/ui/hangar/vehicle/ItemBottom.h"

#include "engine/base/Format.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/widgets/LayoutRect.h"
#include "engine/widgets/Sprite.h"
#include "game/core/values/CurrencyValue.h"
#include "game/interfaces/data/IUIUnit.h"
#include "game/interfaces/data/UnitClass.h"
#include "game/interfaces/data/consumables/IConsumable.h"
#include "game/interfaces/data/consumables/IUIConsumable.h"
#include "game/interfaces/data/link/Status.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/IUIUnitSlot.h"
#include "game/interfaces/ui/KELDebug.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELTools.h"
#include "game/interfaces/ui/KELUpdateType.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/ui/framework/pages/NIMBOManager.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELWidget.h"
#include "game/ui/hangar/vehicle/VehiclePicture.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(ItemBottom)

namespace
{
constexpr const char* vehicleBackground = "bg_\u0441ar_preview_standart";   // \u0441 is a Cyrillic letter
constexpr const char* goodsBackground = "bg_buy_cell";

std::string PriceIcon(const CurrencyValue& price) { return "Icon_" + NameOf(price.Type()); }
}

void ItemBottom::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("sizeImage", m_sizeImage);
}

void ItemBottom::Set(KELParams& param)
{
    m_content = param.Get<IUIItemBottom>();
    m_type = param.Get<ConsumableSlotType>();
    UpdateUI();
}

void ItemBottom::Clear()
{
    for (const char* name : {"Name", "Image", "GradientTank", "GradientExp", "GradientPrice"})
        View().EnableWidget(name, false);
}

bool ItemBottom::Has(KV::Status status) const
{
    Ref<IUIUnit> current = m_ui->CurrentUnit();
    return current && current->GetConsumableStatus(m_content->ID()) == status;
}

void ItemBottom::UpdateUI()
{
    if (!m_content)
        return Clear();
    Ref<IUIUnit> vehicle = m_content.As<IUIUnit>();
    Ref<IUIUnitSlot> placeholder = vehicle ? nullptr : m_content.As<IUIUnitSlot>();

    View().EnableWidget("GradientPrice", !IsVehicleMode() && m_type != ConsumableSlotType::Upgrade);
    View().SetWidget("Image", Picture(vehicle));
    ShowAsIcon(false);
    if (IsVehicleMode())
        ShowVehicleMode(vehicle);
    else if (m_type == ConsumableSlotType::BodyKits || m_type == ConsumableSlotType::Camouflages)
        ShowKit();
    else if (m_type == ConsumableSlotType::Upgrade)
        ShowModule();
    else
        ShowConsumable();

    ShowName(bool(placeholder));
    View().EnableWidget("Image", bool(m_content->Sprite()));
    View().EnableWidget("GradientExp", vehicle && vehicle->ExpaFactor() != 1);
    View().EnableWidget("GradientTank", bool(vehicle));   // class and level; the card may have shown a vehicle before
    ShowDiscount();
    ShowMarkers(placeholder);
    if (!vehicle)
        UpdateRed(false, "");
    UpdateSound();
}

// Vehicles

/// A vehicle is seen in the camouflage that it has.
Ref<Sprite> ItemBottom::Picture(const Ref<IUIUnit>& vehicle) const
{
    return vehicle && IsVehicleMode() ? VehiclePicture(*vehicle) : m_content->Sprite();
}

void ItemBottom::ShowVehicleMode(const Ref<IUIUnit>& vehicle)
{
    EnableUpdate(false);
    View().SetWidget("PriceTimer", "");
    InsetPicture(0);
    View().SetWidget("Background", NIMBOTools::LoadSprite(vehicleBackground));
    if (vehicle)
        ShowVehicle(*vehicle);
}

void ItemBottom::ShowVehicle(const IUIUnit& vehicle)
{
    const std::string typeIcon = "TankType_" + NameOf(vehicle.UnitClass()) + (vehicle.IsPremium() ? "_Premium" : "");
    View().SetWidget("Type", m_ui->GetSprite("Common/Q2", typeIcon), true);
    View().SetWidget("Level", KELTools::GetRomanNumber(vehicle.Level()));
    View().SetWidget("ExpValue", Format("x{0}", vehicle.ExpaFactor()));
    UpdateRed(
        vehicle.IsDestroyed() || !vehicle.HasAmmo(), vehicle.IsDestroyed() ? "UI_UnitDestroyed" : "UI_UnitHasNoAmmo");
}

void ItemBottom::UpdateRed(bool isShown, const std::string& text)
{
    View().SetWidget("RedText", isShown ? text : "");
    View().EnableWidget("GradientRed", isShown);
}

// Goods

/// Decals and camouflages are bought for some time.
void ItemBottom::ShowKit()
{
    InsetPicture(0);
    View().SetWidget("Background", NIMBOTools::LoadSprite(goodsBackground));
    if (!Has(Status::Bought) && !Has(Status::Installed))
    {
        EnableUpdate(false);
        View().SetWidget("PriceTimer", "");
        return UpdatePrice();
    }
    EnableUpdate(true);
    m_bought = m_ui->CurrentUnit()->GetBoughtConsumable(m_content->ID()).As<IUIConsumable>();
    View().SetWidget("PriceIcon", m_ui->GetSprite("Common", "Empty"));
    UpdateTimer();
    if (m_bought)
        View().SetWidget("PriceValue", "");
}

void ItemBottom::UpdateTimer()
{
    if (!m_bought)
        return KELDebug::Error(KELDebug::Source::Temp,
            "UserConsumable {0} has 'Installed' status, but IUIUnit.GetBoughtConsumable returns NULL",
            Format("{0} {1}", m_type, m_content->ID()));
    const int seconds = m_bought->LifeTime();
    if (seconds == 0)
        View().EnableWidget("GradientPrice", false);
    constexpr TimeFormat format{
        .periodsCount = 3, .shortening = true, .showZeros = true, .alwaysTwoDigits = false, .dots = true};
    View().SetWidget("PriceTimer", seconds == 0 ? "" : KELTools::GetTimeString(seconds, format));
}

void ItemBottom::UpdateEventHandler(KELUpdateType type)
{
    if (type == KELUpdateType::Sec1)
        UpdateTimer();
}

void ItemBottom::ShowModule()
{
    View().SetWidget("PriceTimer", "");
    View().SetWidget("Background", NIMBOTools::LoadSprite(goodsBackground));
    InsetPicture(m_sizeImage);
    ShowAsIcon(true);
}

void ItemBottom::ShowConsumable()
{
    EnableUpdate(false);
    ShowModule();
    if (Has(Status::Bought))
        ShowPrice(*m_content.As<IUIConsumable>()->SellPrice());
    else
        UpdatePrice();
}

void ItemBottom::UpdatePrice() { ShowPrice(*m_content.As<IUIConsumable>()->CurrentPrice()); }

void ItemBottom::ShowPrice(const CurrencyValue& price)
{
    View().SetWidget("PriceIcon", NIMBOTools::LoadSprite(PriceIcon(price)));
    View().SetWidget("PriceValue", KELTools::CurrencyFormat(price.Amount()));
}

void ItemBottom::InsetPicture(float size)
{
    Ref<KELWidget> image = View().GetWidget("Image");
    if (!image)
        return;
    image->Rect().SetOffsetMin({size, size});
    image->Rect().SetOffsetMax({-size, -size});
}

/// Modules and consumables have a one-colour icon, which the widget "GoodsIcon" shows in the picture's place.
void ItemBottom::ShowAsIcon(bool isIcon)
{
    if (!View().GetWidget("GoodsIcon"))
        return;
    View().SetWidget("GoodsIcon", isIcon && m_content->Sprite() ? m_content->Sprite() : NIMBOTools::EmptySprite());
    View().GetWidget("Image")->SetAlpha(isIcon ? 0 : 1);
}

// On all

void ItemBottom::ShowName(bool isPlaceholder)
{
    View().EnableWidget("Name", IsVehicleMode() ? !isPlaceholder : m_type == ConsumableSlotType::Upgrade);
    View().SetWidget("Name", m_content->Name());
}

void ItemBottom::ShowDiscount()
{
    const float discount = m_content->Discount();
    View().SetWidget("DiscountValue", Format("-{0}%", discount * 100));
    View().EnableWidget("DiscountIcon", discount > 0 && !Has(Status::Bought) && !Has(Status::Installed));
}

void ItemBottom::ShowMarkers(const Ref<IUIUnitSlot>& placeholder)
{
    constexpr int freePlace = -1;
    View().EnableWidget("Slot_BuyTank", placeholder && placeholder->Count() == freePlace);
    View().EnableWidget("Slot_BuySlot", placeholder && placeholder->Count() != freePlace);
    View().EnableWidget("Slot_BuyTank_Text", !NIMBOManager::IsBattle());
    View().EnableWidget("Slot_Free_Text", NIMBOManager::IsBattle());

    const bool isConsumable = bool(m_content.As<IUIConsumable>());
    View().EnableWidget("Cons_Bought", isConsumable && Has(Status::Bought));
    View().EnableWidget("Cons_Installed", isConsumable && Has(Status::Installed));
}

void ItemBottom::UpdateSound()
{
    using enum ConsumableSlotType;
    static const std::map<ConsumableSlotType, int> sounds = {
        {None, 1}, {Consumables, 1}, {Upgrade, 1}, {Camouflages, 7}, {Wheels, 8}, {VisualModules, 9}};
    if (auto sound = sounds.find(m_type); sound != sounds.end())
        SetSound(sound->second);
}
}
