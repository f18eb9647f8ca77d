/*
 * Gathers the effects, sounds and marker found on a vehicle's model and passes messages on to
 * them. Init fills the lists, so messages sent before it reach nothing. The marked state is kept
 * here too, so that only a change reaches the marker and the interface.
 */
#include "game/vehicles/control/VehicleLooks.h"

#include "engine/scene/SceneObject.h"
#include "game/core/bus/Message.h"
#include "game/interfaces/fx/IEffectsSettings.h"
#include "game/interfaces/fx/ISoundSettings.h"
#include "game/interfaces/fx/IVehicleMarker.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/vehicles/MinimapItem.h"
#include "game/vehicles/control/VehicleState.h"

using namespace engine;

namespace KV
{
void VehicleLooks::Init()
{
    SceneObject& model = m_vehicle.Here();
    m_sounds = model.GetAll<ISoundSettings>();
    // Effects are also sought in child objects, even inactive ones, whereas sounds are taken from
    // the model itself only.
    m_effects = model.AllBelow<IEffectsSettings>(Inactive::Include);
    // A sign that is already there is kept, so running Init again adds no second one.
    if (!model.Get<MinimapItem>())
        AddMinimapSign();
    m_marker = model.GetBelow<IVehicleMarker>(Inactive::Skip);
    if (m_marker)
        m_marker->Init(m_vehicle);
}

void VehicleLooks::AddMinimapSign()
{
    SceneObject& model = m_vehicle.Here();
    const bool isMine = m_vehicle.IsMine();
    MinimapItem& sign = isMine ? model.Add<MRPlayer>() : model.Add<MinimapItem>();
    const char* sprite = isMine ? "radarItemPlayer" : m_vehicle.IsAlly() ? "radarItemAlly" : "radarItemEnemy";
    sign.mDisplaySprite = m_ui->GetSprite("Battle", sprite);
    // Other vehicles' signs stay at the map's border; the player's own doesn't.
    sign.mStayOnMapBorder = !isMine;
}

void VehicleLooks::SendToEffects(Message message, const Params& parameters)
{
    for (const Ref<IEffectsSettings>& effects : m_effects)
        if (effects)
            Tell(*effects, message, parameters);
}

void VehicleLooks::SendToSounds(Message message, const Params& parameters)
{
    for (const Ref<ISoundSettings>& sounds : m_sounds)
        if (sounds)
            Tell(*sounds, message, parameters);
}

void VehicleLooks::Mark(bool marked, bool byMe)
{
    // Callers may repeat the same state freely; nothing is sent again.
    if (marked == m_isMarked)
        return;
    if (m_marker)
    {
        m_marker->SetMarkedStatus(marked);
        m_isMarked = marked;
    }
    if (byMe)
        Tell(*m_ui, Message::UnitAimed, {marked});
}
}
