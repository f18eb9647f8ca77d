#pragma once

#include "engine/base/objects/Injected.h"
#include "game/interfaces/multiplayer/IMasterChooseFactors.h"
#include "game/interfaces/multiplayer/MasterChooseFactor.h"

namespace engine
{
class Json;
}

namespace KV::NET::Master
{
class MasterChooseFactorsTest;

/// The factors of the game server, or the built-in ones until it has sent some.
class MasterChooseFactorsFromJson final : public engine::Object, public virtual IMasterChooseFactors
{
public:
    void SetFactors(const engine::Json& list);
    const std::vector<MasterChooseFactor>& GetFactors() override;

private:
    std::vector<MasterChooseFactor> m_factors;
    engine::Injected<MasterChooseFactorsTest> m_altFactors;
};
}
