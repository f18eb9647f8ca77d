#pragma once

#include <vector>

namespace KV::NET::Master
{
class MasterChooseFactor;

/// What makes a player a good master.
class IMasterChooseFactors
{
public:
    virtual ~IMasterChooseFactors() = default;

    virtual const std::vector<MasterChooseFactor>& GetFactors() = 0;
};
}
