/*
 * Turns a click into a message made of three settings. The start subscribes the injected
 * interface, so that it is among the receivers.
 */
#include "game/devtools/console/CheatButton.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "game/interfaces/ui/IUI.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(CheatButton)

void CheatButton::Fields(FieldList& fields)
{
    NodeSenderBase::Fields(fields);
    fields("messageOnUse", m_messageOnUse)("cheat", m_cheat)("value", m_value);
    fields.Operation("Click", this, &CheatButton::Click);
}

void CheatButton::StepStart() { AddSubscriber(m_ui.TheRef()); }
}
