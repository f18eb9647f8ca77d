#pragma once

#include "engine/base/objects/Injected.h"
#include "game/vehicles/parts/CrashableVehicleBase.h"

namespace engine
{
class Template;
}

namespace KV
{
class CrashTransformVehicle;
class EventInfo;
class IMainData;
class IUnitBehaviour;
enum class EventId : int;

/// Loads the wreck of its vehicle while the vehicle lives, and puts the wreck in its place when it is killed.
class CrashableVehicleTank final : public CrashableVehicleBase
{
public:
    /// Puts the wreck in the vehicle's place. Does nothing before the wreck has loaded, or a second time.
    void Crash();

    void StepStart() override;
    void StepDestroy() override;

private:
    void PrepareWreck(const engine::Ref<engine::Template>& model);
    void OnTankKilled(EventId id, const EventInfo& info);

    engine::Ref<IUnitBehaviour> m_unit;
    engine::Ref<CrashTransformVehicle> m_wreck;
    engine::Injected<IMainData> m_mainData;
};
}
