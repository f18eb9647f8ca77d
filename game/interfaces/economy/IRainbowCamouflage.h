#pragma once

#include "engine/base/objects/Object.h"

namespace engine
{
class Texture;
}

namespace KV
{
class CamouflagesSO;

/// A camouflage that changes its colour with the angle of view.
class IRainbowCamouflage
{
public:
    virtual ~IRainbowCamouflage() = default;

    virtual int Index() const = 0;   // of the gradient
    virtual engine::Ref<CamouflagesSO> CamSO() const = 0;
    virtual engine::Ref<engine::Texture> CubeMap() const = 0;
};
}
