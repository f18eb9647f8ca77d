/*
 * Looks for a preview sprite named after the vehicle and the camouflage it wears.
 */
#include "game/ui/hangar/vehicle/VehiclePicture.h"

#include "engine/base/Format.h"
#include "engine/resources/Resources.h"
#include "engine/widgets/Sprite.h"
#include "game/interfaces/data/IUIUnit.h"
#include "game/interfaces/data/consumables/ConsumableSlotType.h"
#include "game/interfaces/data/consumables/IUIConsumable.h"

using namespace engine;

namespace KV
{
Ref<Sprite> VehiclePicture(const IUIUnit& vehicle)
{
    // A camouflage whose preview does not load is passed over, so the plain sprite is used only
    // after all have been tried.
    for (const Ref<IUIConsumable>& worn : vehicle.Consumables())
        if (worn->SlotType() == ConsumableSlotType::Camouflages)
            if (Ref<Sprite> painted =
                    Resources::Load<Sprite>(Format("UI/Sprites/Previews/{0}_{1}", vehicle.Name(), worn->ID())))
                return painted;
    return vehicle.Sprite();
}
}
