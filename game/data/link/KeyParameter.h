#pragma once

#include "game/interfaces/data/DataKey.h"

namespace KV
{
/// Returns the name of the form field that carries the item's id in a store request.
inline std::string GetKeyParameter(DataKey key)
{
    switch (key)
    {
    case DataKey::BuyConsumable:
    case DataKey::InstallConsumable:
        return "consumableId";
    case DataKey::BuyCamouflage:
    case DataKey::InstallCamouflage:
        return "camouflageId";
    case DataKey::BuyDecal:
    case DataKey::InstallDecal:
        return "decalId";
    default:
        return engine::NameOf(key);
    }
}
}
