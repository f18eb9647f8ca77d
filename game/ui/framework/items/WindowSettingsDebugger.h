#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/base/objects/Injected.h"
#include "game/ui/framework/items/Window.h"

namespace engine
{
class Text;
}

namespace KV
{
class IBattleController;
enum class Setting : int;
}

namespace KV::UI
{
/// Lists the parameters of the player's battle vehicle. Message::ShowWindowSets toggles it.
class WindowSettingsDebugger final : public Window
{
public:
    void Reaction(Message message, engine::Params& parameters) override;
    void Fields(engine::FieldList& fields) override;

private:
    engine::Routine Watch();
    void Refresh(int pass);

    float m_timer = 1;   // seconds between refreshes
    engine::Ref<engine::SceneObject> m_root;   // the parent of the rows
    engine::Ref<engine::Text> m_vehicle;
    engine::OrderedMap<Setting, engine::Ref<IItem>> m_items;
    engine::Injected<IBattleController> m_battleController;
};
}
