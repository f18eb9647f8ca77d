#pragma once

#include "engine/base/maths/Math.h"
#include "engine/base/objects/Object.h"

#include <string>
#include <unordered_map>

namespace KV
{
class IBattleController;
class IEffects;
class Shell;
class ShellPool;

/// The pool of a battle's shells.
class ShellPoolManager final : public engine::Object
{
public:
    ShellPoolManager(IEffects& effects, IBattleController& battleController);

    /// Placed, but not yet active. None while the template is still loading.
    engine::Ref<Shell> GetShell(const std::string& shellName, engine::Vec3 position, engine::Rotation rotation);
    void Preload(const std::string& shellName);
    void ClearAllPools();

private:
    ShellPool& PoolFor(const std::string& shellName);

    std::unordered_map<std::string, engine::Ref<ShellPool>> m_pools;
    engine::Ref<IEffects> m_effects;
    engine::Ref<IBattleController> m_battleController;
};
}
