/*
 * Lends out shells of one template and takes them back when their flight ends. The constructor
 * starts the loading, FromPool reuses a returned shell or builds one, and Shell::Disactivate
 * brings it back through Return.
 */
#include "game/vehicles/shells/ShellPool.h"

#include "engine/bundles/AssetBundleManager.h"
#include "engine/scene/inject/Services.h"
#include "engine/scene/templates/Template.h"
#include "game/vehicles/shells/Shell.h"

using namespace engine;

namespace KV
{
ShellPool::ShellPool(const std::string& shellName, Ref<IEffects> effects, Ref<IBattleController> battleController)
    : m_effects(effects),
      m_battleController(battleController)
{
    AssetBundleManager::LoadAssetAsync<Template>("shells", shellName).Then(this, [this](Ref<Template> loaded) {
        m_shellTemplate = loaded;
    });
}

Ref<Shell> ShellPool::FromPool()
{
    if (m_shells.empty())
        return AddShell();
    Ref<Shell> shell = m_shells.front();
    m_shells.pop_front();
    return shell;
}

// Returned shells queue at the back, so the one that has rested longest is used next.
void ShellPool::Return(Shell& shell) { m_shells.push_back(shell); }

Ref<Shell> ShellPool::AddShell()
{
    if (!m_shellTemplate)
        return {};
    Ref<SceneObject> object = Services::Active().Create(m_shellTemplate);
    // Switched off at once, so that it doesn't fly before Activate has given it a shot.
    object->SetActive(false);
    Ref<Shell> shell = object->Get<Shell>();
    shell->Init(m_effects, m_battleController, *this);
    return shell;
}
}
