#pragma once

#include "engine/base/text/Text.h"
#include "game/interfaces/data/GameData.h"

namespace KV
{
/// Puts the product's prefix before a bundle's name: "dustline/units".
inline std::string GameBundle(const std::string& bundle)
{
    return engine::Lower(engine::NameOf(GameData::CurInterface())) + "/" + bundle;
}
}
