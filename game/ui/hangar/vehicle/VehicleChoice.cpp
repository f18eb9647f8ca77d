/*
 * Fills a drop-down with the bought vehicles that pass a test and turns the chosen row back into a
 * vehicle's id. Names and m_ids grow in the same loop, so a row's index is valid in both.
 */
#include "game/ui/hangar/vehicle/VehicleChoice.h"

#include "engine/widgets/controls/DropDown.h"
#include "game/core/values/Clamper.h"
#include "game/interfaces/data/IUIUnit.h"
#include "game/interfaces/data/consumables/IUIConsumable.h"
#include "game/interfaces/data/link/Status.h"
#include "game/interfaces/ui/IUI.h"

using namespace engine;

namespace KV
{
bool VehicleChoice::Fill(DropDown& list, const IUI& ui, const std::function<bool(const IUIUnit&)>& fits)
{
    m_list = list;
    m_ids.clear();
    std::vector<std::string> names;
    for (const Ref<IUIUnit>& vehicle : ui.Units())
        if (vehicle->Status() == Status::Bought && fits(*vehicle))
        {
            m_ids.push_back(vehicle->ID());
            names.push_back(vehicle->Name());
        }
    list.SetOptions(std::move(names));
    // With ids {7, 9, 12} and 9 current, row 1 is chosen.
    if (const Ref<IUIUnit> current = ui.CurrentUnit())
        if (const auto id = std::ranges::find(m_ids, current->ID()); id != m_ids.end())
            list.SetIndex(int(id - m_ids.begin()));
    return !m_ids.empty();
}

std::optional<int> VehicleChoice::ChosenID() const
{
    // The empty check comes first because m_list is unset until Fill has run.
    return m_ids.empty() ? std::nullopt : std::optional(m_ids.at(size_t(m_list->Index())));
}

bool VehicleChoice::HasRoomForShells(const IUIUnit& vehicle, int slotID)
{
    // A slot without shells has room too; 20 of 20 has none.
    return std::ranges::none_of(vehicle.Consumables(), [&](const Ref<IUIConsumable>& shells) {
        return shells->SlotID() == slotID && shells->Amount()->Whole() >= shells->GetLimit(vehicle.ID());
    });
}
}
