/*
 * Declares the component that joins a vehicle's marked status to the outlines on its meshes; Init
 * fills the list that the other methods work on.
 */
#pragma once

#include "engine/base/objects/Injected.h"
#include "game/core/bus/SubscriberComponent.h"
#include "game/interfaces/fx/IVehicleMarker.h"
#include "game/interfaces/multiplayer/EventId.h"

namespace KV
{
class EventInfo;
class IMainCamera;
class IUnitBehaviour;
class Outline;

/// Switches the outlines of a vehicle's painted meshes. The own vehicle has other settings, which are always on.
class VehicleMarker final : public SubscriberComponent<>, public virtual IVehicleMarker
{
public:
    void Init(IUnitBehaviour& vehicle) override;
    void SetMarkedStatus(bool marked) override;

    // Messages from the unit that StepStart subscribes to are ignored.
    void Reaction(Message message, engine::Params& parameters) override {}

    void StepStart() override;
    void StepDestroy() override;

private:
    void ChangeOutlineWidth();
    void OnZoomStateChanged(EventId id, const EventInfo& info);

    engine::Ref<IUnitBehaviour> m_unit;
    // Filled by Init; an entry may become null later, so users check or remove such entries.
    std::vector<engine::Ref<Outline>> m_outlines;
    // The last status passed to SetMarkedStatus; Init does not change it.
    bool m_marked = false;
    // Optional, so it is tested before use.
    engine::Injected<IMainCamera> m_mainCamera{engine::Optional};
};
}
