#pragma once

#include "engine/resources/Asset.h"
#include "game/core/values/Settings.h"

namespace KV
{
/// The highest value of each parameter that any vehicle can reach; the hangar's bars are scaled by it.
class GlobalMaxSettings final : public engine::Asset
{
public:
    void Fields(engine::FieldList& fields) override;
    void StepLoad() override { m_maximalSettings.Init(false); }

    /// Logs an error and returns 0 for a parameter that the set lacks.
    float GetMaxParameter(Setting name) const;

private:
    Settings m_maximalSettings;
};
}
