#pragma once

#include "engine/base/Global.h"
#include "engine/base/OrderedMap.h"
#include "engine/scene/Component.h"

namespace KV
{
class HangarVehicle;

/// Indexes the vehicle models below it by id. A second holder destroys its own object.
class HangarVehiclesHolder final : public engine::Component
{
public:
    static std::vector<engine::Ref<HangarVehicle>> HangarVehicles();
    static engine::Ref<HangarVehicle> GetByIdOrDefault(int id);
    static void TryInitHangarVehicleSwitcher(int id) {}   // no effect: a switcher loads when its object is activated

    void StepCreate() override;

private:
    static inline engine::Global<engine::Ref<HangarVehiclesHolder>> m_instance;
    std::vector<engine::Ref<HangarVehicle>> m_hangarVehicles;
    engine::OrderedMap<int, engine::Ref<HangarVehicle>> m_hangarVehiclesDict;
};
}
