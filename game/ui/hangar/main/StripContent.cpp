/*
 * Builds the lists of cards for the bottom panel from the profile and the data that the interface
 * offers. Vehicles, slots, modules and consumables can share one list type because it holds them
 * as IUIItemBottom.
 */
#include "game/ui/hangar/main/StripContent.h"

#include "game/core/values/CurrencyValue.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/IUIUnit.h"
#include "game/interfaces/data/consumables/ConsumableSlotType.h"
#include "game/interfaces/data/consumables/IUIConsumable.h"
#include "game/interfaces/data/consumables/SortConsumables.h"
#include "game/interfaces/data/link/Status.h"
#include "game/interfaces/data/modules/IUIModule.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/UIUnitSlot.h"

using namespace engine;

namespace KV
{
StripContent BoughtCars(const IUI& ui)
{
    StripContent cars;
    for (const Ref<IUIUnit>& car : ui.Units())
        if (car->Status() == Status::Bought)
            cars.push_back(car);
    return cars;
}

// Two empty slots below the maximum give two free places and one offer; at the maximum the offer
// is left out.
StripContent PlacesForCars(const IProfile& profile)
{
    constexpr int offered = 0;
    StripContent places;
    for (int i = 0; i < profile.EmptySlots(); ++i)
        places.push_back(New<UIUnitSlot>("UI_BuyTank", IUIUnitSlot::Free));
    if (!profile.HasMaxSlots())
        places.push_back(New<UIUnitSlot>(profile.HangarSlotPrice()->AmountWhole() < 0 ? "" : "UI_BuySlot", offered));
    return places;
}

StripContent GoodsForCar(const IUI& ui, ConsumableSlotType category)
{
    if (category == ConsumableSlotType::Upgrade)
    {
        const std::vector<Ref<IUIModule>> modules = ui.UnitModules();
        return {modules.begin(), modules.end()};
    }
    // From here on a current vehicle is expected, as the filter and Sort read it. Upgrades have
    // returned before.
    Ref<IUIUnit> car = ui.CurrentUnit();
    std::vector<Ref<IUIConsumable>> goods = ui.Consumables();
    std::erase_if(goods, [&](const Ref<IUIConsumable>& item) {
        const auto& cars = item->Units();
        // An item that lists no units fits all vehicles.
        const bool fits = cars.empty() || std::ranges::count(cars, car->Unit()) > 0;
        return item->SlotType() != category || !fits;
    });
    if (category == ConsumableSlotType::BodyKits || category == ConsumableSlotType::Camouflages)
        Sort(goods, *car);
    return {goods.begin(), goods.end()};
}
}
