/*
 * Waits for the signal that the bundles are loaded, then fetches three templates, creates an
 * object from each and binds its service in the project's container. The loads are asynchronous,
 * so a service becomes available only when its own load completes, and none may rely on another
 * being bound first.
 */
#include "game/wiring/AudioInstaller.h"

#include "engine/bundles/AssetBundleManager.h"
#include "engine/scene/inject/Binder.h"
#include "game/core/bus/Message.h"
#include "game/interfaces/fx/IMusicDispatcher.h"
#include "game/interfaces/fx/ISounds.h"
#include "game/interfaces/fx/IVoiceManager.h"

using namespace engine;

namespace KV
{
void AudioInstaller::Initialize() { m_bundlesLoaded->Add(Bind<&AudioInstaller::Install>(this)); }

void AudioInstaller::Install()
{
    m_bundlesLoaded->Remove(
        Bind<&AudioInstaller::Install>(this));   // the signal comes again when another server is chosen
    Load<IMusicDispatcher>("MusicDispatcher");
    Load<ISounds>("Sounds");
    Load<IVoiceManager>("VoiceManager");
}

template<class Service> void AudioInstaller::Load(const std::string& name)
{
    AssetBundleManager::LoadAssetAsync<Template>("sound_settings", name).Then(this, [](const Ref<Template>& made) {
        Services& project = Services::Project();
        Ref<SceneObject> object = project.Create(made, {.position = {}, .turn = {}, .parent = project.Root()});
        // The object has to exist before this, as the contract is bound to the finished component
        // and not to a type.
        project.Bind().Contract<Service>().FromInstance(object->Get<Service>().template As<Object>());
        if (Ref<IMusicDispatcher> music = object->Get<IMusicDispatcher>())   // created after PreLoading was sent
            Tell(*music, Message::PreLoading, {true, 1.f});
    });
}
}
