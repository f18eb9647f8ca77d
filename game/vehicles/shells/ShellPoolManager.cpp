/*
 * Keeps one pool per shell name and creates it at the first request, whether that comes from
 * Preload or GetShell.
 */
#include "game/interfaces/vehicles/ShellPoolManager.h"

#include "engine/scene/SceneObject.h"
#include "game/interfaces/battle/IBattleController.h"
#include "game/interfaces/fx/IEffects.h"
#include "game/vehicles/shells/Shell.h"
#include "game/vehicles/shells/ShellPool.h"

using namespace engine;

namespace KV
{
ShellPoolManager::ShellPoolManager(IEffects& effects, IBattleController& battleController)
    : m_effects(effects),
      m_battleController(battleController)
{
}

Ref<Shell> ShellPoolManager::GetShell(const std::string& shellName, Vec3 position, Rotation rotation)
{
    Ref<Shell> shell = PoolFor(shellName).FromPool();
    // The pose is set while the shell is inactive, and the caller still has to call Activate.
    // There is no shell while the template is loading.
    if (shell)
        shell->Here().SetPose(position, rotation);
    return shell;
}

void ShellPoolManager::Preload(const std::string& shellName) { PoolFor(shellName); }

// Shells in flight hold their pool weakly, so they can finish without it.
void ShellPoolManager::ClearAllPools() { m_pools.clear(); }

ShellPool& ShellPoolManager::PoolFor(const std::string& shellName)
{
    // The lookup inserts an empty reference for a new name, which is then filled in place.
    Ref<ShellPool>& pool = m_pools[shellName];
    if (!pool)
        pool = New<ShellPool>(shellName, m_effects, m_battleController);
    return *pool;
}
}
