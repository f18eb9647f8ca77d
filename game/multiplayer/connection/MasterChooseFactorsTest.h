#pragma once

#include "game/interfaces/multiplayer/IMasterChooseFactors.h"
#include "game/interfaces/multiplayer/MasterChooseFactor.h"

#include "engine/base/objects/Object.h"

namespace KV::NET::Master
{
/// The built-in factors: memory, a short way to the room service, and a desktop machine.
class MasterChooseFactorsTest final : public engine::Object, public virtual IMasterChooseFactors
{
public:
    const std::vector<MasterChooseFactor>& GetFactors() override;
};
}
