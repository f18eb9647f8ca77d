#pragma once

#include "engine/base/Global.h"
#include "engine/scene/Component.h"

/// The first object with it stays for the whole run; copies that come with later scenes vanish.
class IndestructibleObject final : public engine::Component
{
public:
    void StepCreate() override;

private:
    static inline engine::Global<bool> m_exists;
};
