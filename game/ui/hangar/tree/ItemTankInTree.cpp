/*
 * Fills the widgets of one tree card from a vehicle. Init stores the vehicle, sets its name,
 * level, portrait and class, and then calls Refresh for what follows from the status: opacity,
 * price and currency icon. Refresh and Select read the stored vehicle, so Init has to run before
 * them. After a change of status, Refresh alone is enough.
 */
#include "game/ui/hangar/tree/ItemTankInTree.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/resources/Resources.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/OpacityGroup.h"
#include "engine/widgets/Sprite.h"
#include "engine/widgets/Text.h"
#include "game/core/values/CurrencyType.h"
#include "game/core/values/CurrencyValue.h"
#include "game/interfaces/data/IUIUnit.h"
#include "game/interfaces/data/UnitClass.h"
#include "game/interfaces/data/link/Status.h"
#include "game/interfaces/ui/KELTools.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(ItemTankInTree)

void ItemTankInTree::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("vehicleName", m_vehicleName)("vehicleCost", m_vehicleCost)("vehicleLevel", m_vehicleLevel);
    fields("comingSoon", m_comingSoon)("portrait", m_portrait)("costType", m_costType)("classType", m_classType);
    fields("selectedBorder", m_selectedBorder)("back", m_back);
    fields("lockedColor", m_lockedColor)("unlockedColor", m_unlockedColor);
}

void ItemTankInTree::Init(IUIUnit& vehicle)
{
    m_vehicle = vehicle;
    m_vehicleName->SetContent(vehicle.Name());
    m_vehicleLevel->SetContent(std::to_string(vehicle.Level()));
    m_portrait->SetSprite(vehicle.Sprite());
    // A vehicle without a sprite hides the whole portrait object.
    m_portrait->Here().SetActive(bool(vehicle.Sprite()));
    // Classes other than Heavy and Medium share the icon of Light.
    const UnitClass kind = vehicle.UnitClass() == UnitClass::Heavy || vehicle.UnitClass() == UnitClass::Medium
        ? vehicle.UnitClass()
        : UnitClass::Light;
    m_classType->SetSprite(Resources::Load<Sprite>("UI/Battle/Textures/TankClass/" + NameOf(kind)));
    m_comingSoon->Here().SetActive(vehicle.IsUnderdone());
    Refresh();
}

void ItemTankInTree::Refresh()
{
    constexpr float lockedAlpha = 0.35f;
    const Status status = m_vehicle->Status();
    Here().GetOrAdd<OpacityGroup>().SetAlpha(status == Status::Locked ? lockedAlpha : 1);

    // This relies on the order of the Status values. A status outside the range from Locked to
    // Bought shows "-" and gets the Silver icon; price is then fetched but not read.
    const bool hasPrice = status >= Status::Locked && status <= Status::Bought;
    Ref<CurrencyValue> price = status == Status::Bought ? m_vehicle->SellPrice() : m_vehicle->CurrentPrice();
    m_vehicleCost->SetContent(hasPrice ? KELTools::CurrencyFormat(price->Amount()) : "-");
    m_costType->SetSprite(
        Resources::Load<Sprite>("UI/Sprites/Tanks/Icon_" + NameOf(hasPrice ? price->Type() : CurrencyType::Silver)));
    m_costType->Here().SetActive(status != Status::Bought);
}

void ItemTankInTree::Select(bool selected)
{
    // An underdone vehicle ignores selecting and deselecting alike, so its border stays as it is.
    if (!m_vehicle->IsUnderdone())
        m_selectedBorder->Here().SetActive(selected);
}
}
