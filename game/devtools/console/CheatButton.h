#pragma once

#include "engine/base/objects/Injected.h"
#include "game/core/bus/Message.h"
#include "game/core/bus/SenderBase.h"
#include "game/interfaces/devtools/Cheat.h"

namespace KV
{
class IUI;

/// Sends one fixed command when a button of a development scene calls Click.
class CheatButton final : public NodeSenderBase
{
public:
    void Click() { Event(m_messageOnUse, {m_cheat, m_value}); }

    void Fields(engine::FieldList& fields) override;
    void StepStart() override;

private:
    Message m_messageOnUse = Message::Cheat;
    Cheat m_cheat = Cheat::None;
    float m_value = 0;
    engine::Injected<IUI> m_ui;
};
}
