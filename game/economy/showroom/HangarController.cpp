/*
 * Ties the hangar scene to the profile and keeps a static reference to the current controller.
 * StepCreate publishes that reference and saves the profile whenever the application gains focus;
 * StepDestroy undoes both and records the visit. Whether the hangar was left is held statically,
 * so it outlasts a single controller.
 */
#include "game/interfaces/economy/HangarController.h"

#include "engine/base/App.h"
#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/render/Camera.h"
#include "engine/resources/Fields.h"
#include "engine/rooms/RoomClient.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/inject/Services.h"
#include "engine/scene/templates/Template.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/IProfile.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(HangarController)

Ref<HangarController> HangarController::Instance() { return *m_instance; }

bool HangarController::FirstEnter() { return !*m_wasLeft; }

// Clears the mark set by StepDestroy, after which FirstEnter is true again.
void HangarController::HangarReenter() { m_wasLeft = false; }

// False while no controller exists.
bool HangarController::DemoVersion() { return *m_instance && (*m_instance)->m_demoVersion; }

WallTime HangarController::UnixTimeStampToDateTime(double unixTimeStamp)
{
    // Rounding down keeps the nanoseconds from going negative: 1.25 gives 1 s and 250000000 ns,
    // -0.5 gives -1 s and 500000000 ns.
    double seconds = std::floor(unixTimeStamp);
    return {int64_t(seconds), int((unixTimeStamp - seconds) * 1e9)};
}

// Drops the fraction, so 1.25 converted there and back is 1.
double HangarController::DateTimeToUnixTimeStamp(WallTime dateTime) { return double(dateTime.seconds); }

void HangarController::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("demoVersion", m_demoVersion)("forceShadowPlaneShow", m_forceShadowPlaneShow)(
        "doubleExpWrapper", m_doubleExpWrapper);
    fields("guiCamera", GuiCamera)("templateGUIConsumable", m_templateGUIConsumable);
    fields.Operation("GUIConsumable", this, &HangarController::GUIConsumable);
}

void HangarController::GUIConsumable() { m_container->Create(m_templateGUIConsumable); }

void HangarController::ProfileLoadedFromServer(EventId, const EventInfo&)
{
    Log::Info("profile loaded from server");
    m_profile->ClampModuleReadyTimes();
    Log::Info("Loaded from server!");
}

void HangarController::StepCreate()
{
    m_instance = Ref<HangarController>(this);
    App::FocusGained->Add(Bind<&HangarController::SaveProfile>(this));
}

void HangarController::StepDestroy()
{
    // Has to name the same method and object as the Add in StepCreate; otherwise the event would
    // go on calling a destroyed controller.
    App::FocusGained->Remove(Bind<&HangarController::SaveProfile>(this));
    m_instance = Ref<HangarController>();
    m_rooms->ClearListeners();
    // Without a known time the last visit keeps its old value, and m_wasLeft is not set either.
    // The clean-up stands above this return because it is needed in both cases.
    if (GameData::TimeGettingError())
        return;
    m_profile->SetLastVisit(GameData::CurrentTimeStamp());
    m_wasLeft = true;
}

void HangarController::SaveProfile() { m_profile->SaveToServer(); }

void HangarController::SetActiveDoubleExpText(int currentVehicleId)
{
    const std::vector<int>& doubled = m_profile->DoubleExpVehicles();
    // Shows the wrapper for a vehicle in the profile's list and hides it for others, so it must be
    // called again when the vehicle changes.
    m_doubleExpWrapper->SetActive(std::ranges::find(doubled, currentVehicleId) != doubled.end());
}
}
