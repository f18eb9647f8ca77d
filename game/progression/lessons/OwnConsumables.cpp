/*
 * Remembers on construction which consumable sits in which slot, and restores that layout in
 * PutBack.
 */
#include "game/progression/lessons/OwnConsumables.h"

#include "game/interfaces/data/IUnitHangar.h"
#include "game/interfaces/data/consumables/Consumables.h"

using namespace engine;

namespace KV
{
OwnConsumables::OwnConsumables(IUnitHangar& vehicle)
    : m_vehicle(vehicle),
      m_bySlot(vehicle.InstalledConsumables().SlotsDict())
{
}

void OwnConsumables::PutBack()
{
    if (!m_vehicle)
        return;
    Consumables& installed = m_vehicle->InstalledConsumables();
    // Emptied first, so that items in slots the record lacks do not stay.
    installed.RemoveAll(false);
    for (const auto& [slot, item] : m_bySlot)
        installed.AddBySlot(slot, item);
}
}
