/*
 * Drives the hangar from the keyboard by sending the interface the messages that select cars,
 * pages and modules. Open selects the first car once the asset bundles' manifest is there; after
 * that StepFrame looks at the keys. Kits are tried on directly at the selected model, with one
 * counter for each kind, while the camera tour keeps its place in m_module.
 */
#include "game/devtools/showroom/ShowroomTour.h"

#include "engine/base/Creatable.h"
#include "engine/input/Keyboard.h"
#include "engine/resources/AssetBundleManager.h"
#include "engine/resources/Fields.h"
#include "engine/resources/Resources.h"
#include "game/economy/kits/VisualModuleEntity.h"
#include "game/economy/kits/WheelEntity.h"
#include "game/interfaces/data/ConsumableSlotType.h"
#include "game/interfaces/data/FXLocation.h"
#include "game/interfaces/data/ModuleType.h"
#include "game/interfaces/economy/ICamouflage.h"
#include "game/interfaces/economy/IDecal.h"
#include "game/interfaces/economy/IModelsDispatcher.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/VNPage.h"
#include "game/vehicles/hangar/Model.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(ShowroomTour)

void ShowroomTour::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("car", m_car);
}

Routine ShowroomTour::Open()
{
    co_await Until([] { return bool(AssetBundleManager::AssetBundleManifestObject()); });
    m_ui->Event(Message::UnitHangarSelected, {m_car});
}

void ShowroomTour::StepFrame()
{
    constexpr Key cars[] = {Key::Digit1, Key::Digit2, Key::Digit3, Key::Digit4, Key::Digit5, Key::Digit6};
    // Cars are numbered from 1 and the array from 0: Digit3 has index 2 and selects car 3.
    for (int car = 0; car < int(std::size(cars)); ++car)
        if (Keyboard::Pressed(cars[car]))
            m_ui->Event(Message::UnitHangarSelected, {car + 1});
    // Without a selected Model the kit keys are ignored, and the counters don't advance.
    if (Ref<Model> model = m_showroom->SelectedModel().As<Model>())
        TryOn(*model);
    if (Keyboard::Pressed(Key::M))
        LookAtNextModule();
    if (Keyboard::Pressed(Key::H))
        GoBack();
}

// Steps through the kits with one empty place in the cycle. With three kits, place runs 1, 2, 3, 0
// and gives the first, second, third and then null. With no kits it stays 0 and gives null.
template<class Kit> Ref<Kit> ShowroomTour::Next(int& place) const
{
    std::vector<Ref<Kit>> kits = Resources::LoadAll<Kit>("Entities/Consumables");
    place = (place + 1) % (int(kits.size()) + 1);
    return place == 0 ? nullptr : kits[size_t(place) - 1];
}

void ShowroomTour::TryOn(Model& model)
{
    if (Keyboard::Pressed(Key::C))
        model.TryOnCamouflage(Next<ICamouflage>(m_camouflage), FXLocation::Grass);
    if (Keyboard::Pressed(Key::D))
        model.TryOnDecal(Next<IDecal>(m_decal));
    if (Keyboard::Pressed(Key::W))
        model.TryOnWheels(Next<WheelEntity>(m_wheels));
    if (Keyboard::Pressed(Key::V))
        model.TryOnVisualModule(Next<VisualModuleEntity>(m_visualModule));
}

void ShowroomTour::LookAtNextModule()
{
    constexpr ModuleType modules[] = {
        ModuleType::Cannon, ModuleType::Reloader, ModuleType::Armor, ModuleType::Engine, ModuleType::Tracks};
    // Zero means that the tour hasn't begun, so the shop and its upgrade tab are opened first. The
    // counter itself isn't wrapped: the sixth press uses 5 % 5 = 0, the cannon again, without
    // opening the page anew.
    if (m_module == 0)
    {
        m_ui->Event(Message::Page, {VNPage::Shop, VNPage::Hangar});
        m_ui->Event(Message::ShopTab, {ConsumableSlotType::Upgrade});
    }
    m_ui->Event(Message::ModuleTypeSelected, {modules[m_module++ % int(std::size(modules))]});
}

void ShowroomTour::GoBack()
{
    // Makes the next M open the shop again and start from the first module.
    m_module = 0;
    m_ui->Event(Message::Page, {VNPage::Hangar, VNPage::Shop});
}
}
