#pragma once

#include "engine/scene/Component.h"

namespace engine
{
class OpacityGroup;
}

namespace KV
{
/// The key I switches slow motion on and off, O the whole interface.
class TimeScaler final : public engine::Component
{
public:
    void Slomo();

    void StepCreate() override;
    void StepFrame() override;

private:
    bool m_sloMo = false;
    bool m_uiIsActive = true;
    engine::Ref<engine::OpacityGroup> m_uiGroup;
};

/// Sets the time scale while B, T or G is held.
class TimeScaleSet final : public engine::Component
{
public:
    void Fields(engine::FieldList& fields) override;
    void StepFrame() override;

private:
    float m_timeScaleBase = 1;
    float m_timeScaleMin = 0;
    float m_timeScaleMax = 0;
};

/// Marks an object of a development scene; it does nothing.
class DebugTimescale final : public engine::Component
{
};
}
