#pragma once

#include "game/core/bus/ISubscriber.h"
#include "game/core/bus/SenderBase.h"

namespace KV
{
class Instantiator;
enum class Message : int;

/// Passes the Button messages of the senders below it on to the battle's chat controller, as Say.
class ChatButtonsPanel final : public NodeSenderBase, public virtual ISubscriber
{
public:
    void Fields(engine::FieldList& fields) override;
    void StepStart() override;
    void Reaction(Message message, engine::Params& parameters) override;

private:
    void Subscribe();
    engine::Routine FindChatController();

    engine::Ref<Instantiator> m_instantiator;   // makes the buttons
};
}
