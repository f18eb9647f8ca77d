/*
 * Presents one unit with its card, its parameters and an action button, all fed by Set, which
 * stores the unit in m_unit. Before the first Set there is no unit: the event and mouse handlers
 * check for that, while UpdateButton relies on having one. A press sends BuyUnit with the unit's
 * ID, and a UnitBought event for that unit brings the button up to date.
 */
#include "game/ui/hangar/vehicle/parameters/PanelCompare.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "game/core/values/CurrencyValue.h"
#include "game/interfaces/data/IUIUnit.h"
#include "game/interfaces/data/link/Status.h"
#include "game/interfaces/ui/KELAnimationEvent.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/interfaces/ui/PriceTag.h"
#include "game/ui/framework/views/KELAnimation.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"
#include "game/ui/hangar/vehicle/ItemBottom.h"
#include "game/ui/hangar/vehicle/VehicleAction.h"
#include "game/ui/hangar/vehicle/parameters/PanelParameters.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(PanelCompare)

void PanelCompare::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("button", m_button)("slot", m_slot)("parameters", m_parameters);
}

void PanelCompare::Set(KELParams& param)
{
    m_unit = param.Get<IUIUnit>();
    m_slot->Set(*KELParams::New({m_unit}));
    // The unit goes along with the list so that PanelParameters heads it with this vehicle;
    // otherwise it would name the selected one.
    m_parameters->Setup({m_unit->UIParameters(true, false), m_unit});
    UpdateButton();
}

void PanelCompare::UpdateButton()
{
    constexpr float lockedAlpha = 0.2f;
    const Status status = m_unit->Status();
    // A bought unit shows what its sale brings, and one in any other status what it costs now.
    Ref<CurrencyValue> price = status == Status::Bought ? m_unit->SellPrice() : m_unit->CurrentPrice();
    KELView& button = m_button->View();
    // The dimming is set as the alpha of the Open animation: 0.2 for a locked unit, 1 otherwise.
    button.SetAnimationValue(
        KELAnimationEvent::Open, KELAnimationType::Alpha, {status == Status::Locked ? lockedAlpha : 1, 0, 0, 0});
    button.SetWidget("Text", VehicleActionKey(status));
    button.SetWidget("Value", New<PriceTag>(*price));
    button.SetWidget("Icon", NIMBOTools::GetPriceIcon(price->Type()));
}

void PanelCompare::KELEventHandler(KELEvent event, KELParams& param)
{
    if (event != KELEvent::UnitBought || !m_unit)
        return;
    // Units are matched by ID, so another object for the same unit counts too. Events without a
    // unit, or about a different one, are ignored.
    if (Ref<IUIUnit> changed = param.Get<IUIUnit>(); changed && changed->ID() == m_unit->ID())
        UpdateButton();
}

// The source of the press isn't looked at, so a mouse-down passed on from any child sends the
// event.
void PanelCompare::OnChildMouseDown(const KELViewEventArgs&)
{
    if (m_unit)
        KELGUI::Event(KELEvent::BuyUnit, {m_unit->ID()});
}
}
