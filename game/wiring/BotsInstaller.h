#pragma once

#include "engine/scene/inject/Binder.h"

namespace KV::DI
{
/// Binds the bots and their navigation, for the installers of battle scenes and of the bot sandbox. The game options
/// must already be loaded.
class BotsInstaller
{
public:
    enum class Scene
    {
        Battle,
        /// Its bots follow routes instead of fighting. The sandbox's own installer binds ITargetManager and IBotRoutes.
        Sandbox,
    };

    /// Bots get the listed consumables instead of a weighted choice, unless the list is empty.
    explicit BotsInstaller(Scene scene, std::vector<int> giveBotsConsumables = {})
        : m_isBattle(scene == Scene::Battle),
          m_giveBotsConsumables(std::move(giveBotsConsumables))
    {
    }

    void Install(engine::Binder& bind) const;

private:
    void InstallBot(engine::Binder& bind) const;
    void InstallConditions(engine::Binder& bind) const;
    void InstallConsumables(engine::Binder& bind) const;
    void InstallAttackTactics(engine::Binder& bind) const;
    void InstallMover(engine::Binder& bind) const;

    bool m_isBattle;
    std::vector<int> m_giveBotsConsumables;
};
}
