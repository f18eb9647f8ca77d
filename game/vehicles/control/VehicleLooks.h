#pragma once

#include "engine/base/Value.h"
#include "engine/base/objects/Injected.h"

namespace KV
{
class IEffectsSettings;
class ISoundSettings;
class IUI;
class IVehicleMarker;
class VehicleState;
enum class Message : int;

/// How a vehicle shows itself: its effects, its sounds, its outline and its sign on the minimap.
class VehicleLooks
{
public:
    explicit VehicleLooks(VehicleState& vehicle) : m_vehicle(vehicle) {}

    /// Finds the components on the vehicle's model, and adds the minimap's sign.
    void Init();
    void SendToEffects(Message message, const engine::Params& parameters);
    void SendToSounds(Message message, const engine::Params& parameters);

    bool IsMarked() const { return m_isMarked; }
    /// Switches the outline. `byMe` also tells the interface that the player aims at the vehicle.
    void Mark(bool marked, bool byMe);

private:
    void AddMinimapSign();

    VehicleState& m_vehicle;
    std::vector<engine::Ref<IEffectsSettings>> m_effects;
    std::vector<engine::Ref<ISoundSettings>> m_sounds;
    engine::Ref<IVehicleMarker> m_marker;
    bool m_isMarked = false;

    engine::Injected<IUI> m_ui;
};
}
