/*
 * Paints a hangar vehicle by handing camouflage, decal, visual module and wheels to the
 * IPatternController on the same object. Refresh sends the worn items through the same TryOn
 * methods that show a trial, so painting has a single path. The overloads with an id look the item
 * up in the main data and pass it to those with a reference.
 */
#include "game/vehicles/hangar/Model.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/scene/SceneObject.h"
#include "game/core/text/TextTools.h"
#include "game/interfaces/data/FXLocation.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/consumables/ConsumableSlotType.h"
#include "game/interfaces/economy/ICamouflage.h"
#include "game/interfaces/economy/IDecal.h"
#include "game/interfaces/economy/IPatternController.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(Model)

namespace
{
// Passed as an id, it puts the worn item back on show.
constexpr int ownItem = -1;
}

void Model::StepCreate()
{
    // Has to come before Refresh, as painting goes through this controller.
    m_patternController = Here().Get<IPatternController>();
    Refresh();
}

void Model::SetActive(bool active) { Here().SetActive(active); }

void Model::Refresh()
{
    TryOnCamouflage(m_currentCamouflage, CurrentCamouflageType());
    TryOnDecal(m_currentDecal);
    TryOnVisualModule(m_currentVisualModule);
    TryOnWheels(m_currentWheels);
}

void Model::Reset()
{
    // Empty references make Refresh take the controller's reset paths for camouflage and decal.
    m_currentCamouflage = {};
    m_currentDecal = {};
    m_currentVisualModule = {};
    m_currentWheels = {};
    Refresh();
}

FXLocation Model::CurrentCamouflageType() const
{
    return m_currentCamouflage ? m_currentCamouflage->CurrentType() : FXLocation::Grass;
}

void Model::TryOnCamouflage(Ref<ICamouflage> camo, FXLocation camoType)
{
    if (!camo)
        return EndCamouflageTrialWith({});
    m_patternController->DrawCamouflage(camo, camoType);
    m_previewCamouflage = camo;
    // The type is stored in the camouflage itself. If this camouflage is worn later,
    // CurrentCamouflageType returns it and Refresh paints the same type.
    camo->SetCurrentType(camoType);
}

void Model::TryOnCamouflage(int id, FXLocation camoType)
{
    Log::Info(FormatString(
        Format("'{0}' try on camouflage '{1}' as '{2}'", Here().Name, id, NameOf(camoType)), "color:green"));
    // The worn camouflage comes back with its own type, and camoType is ignored.
    if (id == ownItem)
        TryOnCamouflage(m_currentCamouflage, CurrentCamouflageType());
    else
        TryOnCamouflage(m_mainData->GetCamouflageByID(id), camoType);
}

void Model::EndCamouflageTrialWith(Ref<ICamouflage> camo)
{
    if (camo)
        m_patternController->DrawCamouflage(camo, FXLocation::Grass);
    else
        m_patternController->ResetCamouflageTexture();
}

void Model::TryOnDecal(Ref<IDecal> decal)
{
    EndDecalTrialWith(decal);
    if (decal)
        m_previewDecal = decal;
}

void Model::TryOnDecal(int id) { TryOnDecal(id == ownItem ? m_currentDecal : m_mainData->GetDecalByID(id)); }

void Model::EndDecalTrialWith(Ref<IDecal> decal)
{
    if (decal)
        m_patternController->DrawDecal(decal);
    else
        m_patternController->ResetDecal();
}

void Model::TryOnVisualModule(Ref<IConsumable> module)
{
    // An empty reference is passed on as well, and the preview then becomes empty too.
    m_patternController->SetupModule(ConsumableSlotType::VisualModules, module);
    m_previewVisualModule = module;
}

void Model::TryOnVisualModule(int id)
{
    TryOnVisualModule(id == ownItem ? m_currentVisualModule : m_mainData->GetVisualModuleByID(id));
}

void Model::TryOnWheels(Ref<IConsumable> wheels)
{
    m_patternController->SetupModule(ConsumableSlotType::Wheels, wheels);
    m_previewWheels = wheels;
}

void Model::TryOnWheels(int id) { TryOnWheels(id == ownItem ? m_currentWheels : m_mainData->GetWheelsByID(id)); }
}
