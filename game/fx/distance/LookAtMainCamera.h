#pragma once

#include "engine/scene/Component.h"

namespace KV
{
/// Keeps its object's front towards the main camera.
class LookAtMainCamera final : public engine::Component
{
public:
    void StepFrame() override;
};
}
