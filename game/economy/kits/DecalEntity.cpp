/*
 * Adds a tiling to the stored fields of a consumable and, after the base load, hands the decal to
 * the data container.
 */
#include "game/economy/kits/DecalEntity.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "game/interfaces/data/IDataContainer.h"

namespace KV
{
ENGINE_CLASS(DecalEntity)

void DecalEntity::Fields(engine::FieldList& fields)
{
    ConsumableEntity::Fields(fields);
    fields("tiling", m_tiling);
}

void DecalEntity::Load(int unitID)
{
    ConsumableEntity::Load(unitID);
    m_dataContainer->ApplyDecal(unitID, *this);
}
}
