#pragma once

#include "engine/base/Global.h"
#include "engine/scene/Component.h"
#include "game/core/tools/Interface.h"

namespace KV
{
/// The prompt of a browser build that asks for a login at VK. Each product has its own set of buttons.
class VKAuth final : public engine::Component
{
public:
    static engine::Ref<VKAuth> Instance() { return *m_instance; }

    /// Shows or hides the buttons of this build's product, or of the given one. A product may have none.
    void EnableButtons(bool enable);
    void EnableButtons(bool enable, Interface product);
    // VK's page has logged the player in before the game starts, so neither answer does anything.
    void LoginVK() {}
    void NotNow() {}
    /// Shows a plain button for this frame. Returns whether it was clicked since the last call with this label.
    bool Button(const std::string& label);

    void Fields(engine::FieldList& fields) override;
    void StepCreate() override;
    void StepLate() override;

private:
    class PlainButton;

    std::vector<engine::Ref<engine::SceneObject>> m_cobaltineButtons;
    std::vector<engine::Ref<engine::SceneObject>> m_meridexButtons;
    std::map<std::string, engine::Ref<PlainButton>> m_plainButtons;

    static inline engine::Global<engine::Ref<VKAuth>> m_instance;
};
}
