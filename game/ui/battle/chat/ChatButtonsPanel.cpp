/*
 * Links chat buttons to the battle's chat controller, neither of which need exist when the panel
 * starts. It waits for the instantiator's message to subscribe to the buttons, and meanwhile
 * searches for the controller until it finds one.
 */
#include "game/ui/battle/chat/ChatButtonsPanel.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"
#include "game/core/bus/ISender.h"
#include "game/core/bus/Message.h"
#include "game/core/tools/Instantiator.h"
#include "game/interfaces/multiplayer/IChatControllerBattle.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(ChatButtonsPanel)

void ChatButtonsPanel::Fields(FieldList& fields)
{
    NodeSenderBase::Fields(fields);
    fields("instantiator", m_instantiator);
}

void ChatButtonsPanel::StepStart()
{
    // If the buttons have been made already, waiting for Instantiated could be in vain, so the
    // panel subscribes at once.
    if (m_instantiator->Instantiated())
        Subscribe();
    else
        m_instantiator->AddSubscriber(*this);
    RunRoutine(FindChatController());
}

Routine ChatButtonsPanel::FindChatController()
{
    constexpr double searchInterval = 0.1;
    while (!FindFirst<IChatControllerBattle>(Inactive::Skip))
        co_await Seconds(searchInterval);
    AddSubscriber(FindFirst<IChatControllerBattle>(Inactive::Skip));
}

void ChatButtonsPanel::Reaction(Message message, Params& parameters)
{
    if (message == Message::Button)
        Event(Message::Say, parameters);
    else if (message == Message::Instantiated)
        Subscribe();
}

void ChatButtonsPanel::Subscribe()
{
    // The panel is a sender itself, and the check keeps it from receiving its own messages.
    for (const Ref<ISender>& sender : Here().AllBelow<ISender>(Inactive::Skip))
        if (sender != Ref<ISender>(*this))
            sender->AddSubscriber(*this);
    m_instantiator->RemoveSubscriber(*this);
}
}
