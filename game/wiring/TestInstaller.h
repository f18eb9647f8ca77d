#pragma once

#include "engine/scene/inject/Binder.h"

/// For scenes that show effects only: they have a pool of their own.
class TestInstaller final : public engine::Installer
{
public:
    void Install(engine::Binder& bind) override;
};
