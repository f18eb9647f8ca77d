#pragma once

#include "game/interfaces/data/IDataContainer.h"
#include "game/interfaces/data/UnitsDB.h"

namespace KV
{
/// Returns none for an id that the catalogue lacks. The catalogue logs the error.
inline engine::Ref<UnitsDB::IBuff> FindBuff(const IDataContainer& catalogue, int id)
{
    try
    {
        return catalogue.GetBuff(id);
    }
    catch (const std::exception&)
    {
        return {};
    }
}
}
