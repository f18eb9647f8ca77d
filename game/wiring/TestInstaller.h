#pragma once

#include "engine/scene/inject/Binder.h"

/// Gives a scene an effects service of its own, for trying out effects.
class TestInstaller final : public engine::Installer
{
public:
    void Install(engine::Binder& bind) override;
};
