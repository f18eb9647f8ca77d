#pragma once

#include "engine/scene/Component.h"

namespace KV
{
/// Keeps the plates of the vehicle markers below it apart while the cars are close together. Each marker stays on its
/// car; its child "Lifted", which holds the plate, rises until no plate lies under it.
class SpreadPlates final : public engine::Component
{
public:
    void StepLate() override;
};
}
