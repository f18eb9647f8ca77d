#pragma once

#include "engine/scene/Component.h"

namespace engine
{
class Camera;
}

namespace KV
{
/// Gives the camera on its object the view of another camera.
class EasyCamera final : public engine::Component
{
public:
    void Set(const engine::Camera& source);
};
}
