#pragma once

#include "engine/scene/Component.h"

namespace engine
{
/// The position from which sounds are heard. The listener that was enabled last is used.
class SoundListener final : public Component
{
public:
    void StepActivate() override;
    void StepDeactivate() override;

    static Ref<SoundListener> Current();
};
}
