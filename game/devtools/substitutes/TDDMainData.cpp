/*
 * Reads the option tables from a JSON file at creation, builds the vehicle catalogue from them and
 * counts the slots of the consumable types. Vehicles later get their unit from that catalogue by
 * id, so StepCreate must have run before InitUnit. Slot queries search the table behind Slots() at
 * each call.
 */
#include "game/devtools/substitutes/TDDMainData.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Resources.h"
#include "engine/scene/SceneObject.h"
#include "game/core/log/ColoredDebug.h"
#include "game/core/values/WrittenSettings.h"
#include "game/data/vehicles/VehicleHangar.h"
#include "game/interfaces/data/consumables/ConsumableSlotType.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(TDDMainData)

void TDDMainData::StepCreate()
{
    using enum ConsumableSlotType;
    MainData::StepCreate();
    Json tables = (*Files::ReadJson("/server/options.json"))["TavroData"];
    WriteSettingsForClients(tables);
    m_catalogue = New<UnitsDB::UnitsDB>(tables, m_logger.TheRef());
    // Counts are appended in this order. Provisions is left out when it has no slots, which moves
    // the later counts forward: Ammunition then sits at index 3 instead of 4. The other types are
    // added even with a count of zero.
    for (ConsumableSlotType type :
        {Camouflages, VisualModules, Consumables, Provisions, Ammunition, Upgrade, Equipment})
        if (type != Provisions || Slots().Count(type) > 0)
            m_slotCounts.push_back(Slots().Count(type));
}

Ref<VehicleHangar> TDDMainData::CopyUnit(const Ref<VehicleHangar>& asset) const { return Resources::Copy(asset); }

void TDDMainData::InitUnit(VehicleHangar& vehicle) const
{
    const Ref<UnitsDB::Unit> unit = m_catalogue->GetUnit(vehicle.ID());
    // An id that the catalogue lacks gets a fresh default unit, so the vehicle is not left with an
    // empty one.
    vehicle.SetUnit(unit ? unit : New<UnitsDB::Unit>());
}

void TDDMainData::BeforeHangarEnter() { ColoredDebug::Log(Here().Name + " BeforeHangarEnter!", this, Colour::Green); }

const std::vector<ConsumableSlotType>& TDDMainData::ConsumableTypes() const
{
    using enum ConsumableSlotType;
    // Static, because the caller receives a reference that must stay valid after the return.
    static const std::vector<ConsumableSlotType> types{Upgrade, Camouflages, VisualModules, Consumables, Equipment};
    return types;
}

std::optional<std::vector<int>> TDDMainData::GetSlotsByID(ConsumableSlotType type) const
{
    const std::vector<ConsumableSlotTypeIDs>& types = Slots().types;
    const auto slots = std::ranges::find(types, type, &ConsumableSlotTypeIDs::type);
    // A type that is listed without ids yields an empty vector, which is not the same as no value.
    return slots == types.end() ? std::nullopt : std::optional(slots->IDs);
}

int TDDMainData::GetSlotIDByCommonNumber(int number) const
{
    for (const ConsumableSlotTypeIDs& slots : Slots().types)
    {
        // With two types of 2 and 3 slots, number 3 fails 3 < 2, becomes 1, passes 1 < 3 and gives
        // the second type's second id. A negative number turns huge in the cast, fails each
        // comparison and ends at -1.
        if (size_t(number) < slots.IDs.size())
            return slots.IDs[number];
        number -= int(slots.IDs.size());
    }
    return -1;
}
}
