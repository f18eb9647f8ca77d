#pragma once

#include "engine/base/Object.h"

namespace KV::NET::Master
{
class MasterChooseFactor;

/// What makes a player a good master.
class IMasterChooseFactors
{
public:
    virtual std::vector<engine::Ref<MasterChooseFactor>> GetFactors() = 0;
};
}
