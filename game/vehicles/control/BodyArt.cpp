/*
 * Picks an id for each piece of body art and hands the matching item to the model: the camouflage
 * to its materials container, the rest to its pattern controller. On the player's own vehicle the
 * camouflage and decal ids are those of the installed consumables, while the visual module and
 * wheels are read from the vehicle's data on any vehicle.
 */
#include "game/vehicles/control/BodyArt.h"

#include "engine/scene/SceneObject.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IUnitBattle.h"
#include "game/interfaces/data/TankData.h"
#include "game/interfaces/data/consumables/ConsumableSlotType.h"
#include "game/interfaces/data/consumables/Consumables.h"
#include "game/interfaces/data/consumables/SlotTable.h"
#include "game/interfaces/economy/ICamouflage.h"
#include "game/interfaces/economy/IDecal.h"
#include "game/interfaces/economy/IPatternController.h"
#include "game/interfaces/fx/MaterialsContainer.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"
#include "game/interfaces/vehicles/UnitOptions.h"

using namespace engine;

namespace KV
{
void ApplyBodyArt(const IUnitBehaviour& vehicle, const IMainData& mainData, FXLocation location)
{
    // The player's own camouflage and decal come from the garage, all else from the spawn record.
    auto wornId = [&](ConsumableSlotType slot, int sentId) {
        if (!vehicle.IsMine())
            return sentId;
        Ref<IConsumable> worn = vehicle.UnitBattle()->InstalledConsumables().GetBySlot(mainData.Slots().IdOf(slot, 0));
        return worn ? worn->ID() : 0;
    };
    // An id of 0 or less means that nothing is worn, and an id that the main data does not know is
    // passed over too.
    auto isKnown = [&](int id) { return id > 0 && mainData.GetConsumableByID(id); };

    const TankData& data = vehicle.Data();
    SceneObject& model = vehicle.UnitOptions().Here();
    // Done first because it needs no pattern controller: a model without one still gets its
    // camouflage before the return below.
    if (int id = wornId(ConsumableSlotType::Camouflages, data.patternId); isKnown(id))
        if (Ref<ICamouflage> camouflage = mainData.GetCamouflageByID(id))
            model.GetOrAdd<MaterialsContainer>().DrawCamouflage(camouflage, location);

    Ref<IPatternController> kits = model.Get<IPatternController>();
    if (!kits)
        return;
    kits->SetShadowPlane();
    if (int id = wornId(ConsumableSlotType::BodyKits, data.decalId); isKnown(id))
        kits->DrawDecal(mainData.GetDecalByID(id));
    // Unlike the decal, a module or wheel with an unknown id still leads to a call, with null for
    // the item.
    kits->SetupModule(ConsumableSlotType::VisualModules,
        isKnown(data.visualModuleId) ? mainData.GetVisualModuleByID(data.visualModuleId) : nullptr);
    kits->SetupModule(
        ConsumableSlotType::Wheels, isKnown(data.wheelId) ? mainData.GetWheelsByID(data.wheelId) : nullptr);
}
}
