/*
 * Shows the settings of the player's current battle vehicle as rows of name and value. The message
 * flips the window's visibility, and opening it starts the Watch routine, which calls Refresh
 * after each wait.
 */
#include "game/ui/framework/items/WindowSettingsDebugger.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/widgets/Text.h"
#include "game/core/bus/Message.h"
#include "game/core/values/Settings.h"
#include "game/interfaces/battle/IBattleController.h"
#include "game/interfaces/vehicles/IUnitBehaviour.h"

using namespace engine;

namespace KV::UI
{
ENGINE_CLASS(WindowSettingsDebugger)

void WindowSettingsDebugger::Fields(FieldList& fields)
{
    Window::Fields(fields);
    fields("timer", m_timer)("root", m_root)("vehicle", m_vehicle);
}

void WindowSettingsDebugger::Reaction(Message message, Params& parameters)
{
    if (message != Message::ShowWindowSets)
        return;
    const bool show = !Here().IsActive();
    Show(show);
    if (show)
        RunRoutine(Watch());
}

Routine WindowSettingsDebugger::Watch()
{
    for (int pass = 0;; ++pass)
    {
        // The wait comes first, so the first refresh follows m_timer seconds after the window
        // opens.
        co_await Seconds(m_timer);
        Refresh(pass);
    }
}

void WindowSettingsDebugger::Refresh(int pass)
{
    Ref<IUnitBehaviour> unit = m_battleController->CurrentUnit();
    if (!unit)
        return;
    // The pass number after the name rises with each refresh, which shows that the values are
    // still being updated.
    m_vehicle->SetContent(unit->Name() + " " + std::to_string(pass));
    const Settings& settings = unit->Settings();
    for (int i = 0; i < settings.Count(); ++i)
    {
        // A name met for the first time gets an empty reference here and its row below. Later
        // passes find that row and change only its text.
        Ref<IItem>& row = m_items[settings.GetName(i)];
        if (!row)
        {
            row = ListedItem::Make(ItemType::ItemSetting, *m_root);
            row->Initialize({i, settings.GetName(i), settings.Item(i)});
        }
        row->UpdateText(settings.Item(i)->ToString());
    }
}
}
