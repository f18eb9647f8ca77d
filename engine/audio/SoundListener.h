#pragma once

#include "engine/scene/Component.h"

namespace engine
{
/// The ears of the player. The one that was switched on last counts.
class SoundListener final : public Component
{
public:
    void StepActivate() override;
    void StepDeactivate() override;

    static Ref<SoundListener> Current();
};
}
