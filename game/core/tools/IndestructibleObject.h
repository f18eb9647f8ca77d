#pragma once

#include "engine/base/Global.h"
#include "engine/scene/Component.h"

/// The first object with this component survives scene changes. Copies in later scenes are destroyed.
class IndestructibleObject final : public engine::Component
{
public:
    void StepCreate() override;

private:
    static inline engine::Global<bool> m_exists;
};
