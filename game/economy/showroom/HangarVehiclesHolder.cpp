/*
 * Keeps a shared index of the vehicles under one holder, filled in StepCreate and read through
 * static getters. Without a holder, the getters return an empty list or null.
 */
#include "game/economy/showroom/HangarVehiclesHolder.h"

#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/scene/SceneObject.h"
#include "game/interfaces/economy/HangarVehicle.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(HangarVehiclesHolder)

std::vector<Ref<HangarVehicle>> HangarVehiclesHolder::HangarVehicles()
{
    return *m_instance ? (*m_instance)->m_hangarVehicles : std::vector<Ref<HangarVehicle>>();
}

Ref<HangarVehicle> HangarVehiclesHolder::GetByIdOrDefault(int id)
{
    return *m_instance ? (*m_instance)->m_hangarVehiclesDict.Get(id) : nullptr;
}

void HangarVehiclesHolder::StepCreate()
{
    if (*m_instance)
        return Destroy(Here());
    m_instance = Ref<HangarVehiclesHolder>(this);
    m_hangarVehicles = Here().AllBelow<HangarVehicle>(Inactive::Include);
    for (const Ref<HangarVehicle>& vehicle : m_hangarVehicles)
        try
        {
            // Of two vehicles with the same id, the later one wins here. One with a malformed name
            // stays in the list but cannot be found by id.
            m_hangarVehiclesDict[vehicle->IdFromObjectName()] = vehicle;
        }
        catch (const std::runtime_error& error)
        {
            Log::Error(error.what());
        }
}
}
