/*
 * Declares the hangar scene's installer and the dispatcher settings it holds.
 */
#pragma once

#include "engine/scene/inject/Binder.h"
#include "game/economy/showroom/ModelsDispatcher.h"

namespace KV::DI
{
/// Binds the services of the hangar scene.
class HangarInstaller final : public engine::Installer
{
public:
    void Fields(engine::FieldList& fields) override;
    void Install(engine::Binder& bind) override;

private:
    // Created together with the installer, because Fields dereferences it.
    engine::Ref<ModelsDispatcher::Settings> m_modelsDispatcherSettings = engine::New<ModelsDispatcher::Settings>();
};
}
