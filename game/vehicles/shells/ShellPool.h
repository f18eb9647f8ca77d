#pragma once

#include "engine/base/objects/Object.h"

#include <deque>
#include <string>

namespace engine
{
class Template;
}

namespace KV
{
class IBattleController;
class IEffects;
class Shell;

/// The shells of one template. It grows to the largest number that were in flight at once.
class ShellPool final : public engine::Object
{
public:
    /// Starts loading the template from the bundle "shells".
    ShellPool(
        const std::string& shellName, engine::Ref<IEffects> effects, engine::Ref<IBattleController> battleController);

    /// Returns an inactive shell, or none while the template is loading.
    engine::Ref<Shell> FromPool();
    void Return(Shell& shell);

private:
    engine::Ref<Shell> AddShell();

    engine::Ref<engine::Template> m_shellTemplate;
    std::deque<engine::Ref<Shell>> m_shells;
    engine::Ref<IEffects> m_effects;
    engine::Ref<IBattleController> m_battleController;
};
}
