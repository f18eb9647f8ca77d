/*
 * Collects reasons to speak from three sides: messages of the input, messages of the static
 * container and game events. StepCreate subscribes to them and makes the voice manager on the same
 * object a subscriber of this one. Reaction and OnEvent then filter what arrives and choose a key,
 * and Request sends it on as a VoiceRequest. Whether the line is really heard is decided by the
 * receiver.
 */
#include "game/fx/music/VoiceDispatcher.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/scene/SceneObject.h"
#include "game/core/bus/Message.h"
#include "game/core/bus/StaticContainer.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/fx/IVoiceManager.h"
#include "game/interfaces/multiplayer/Dispatcher.h"
#include "game/interfaces/multiplayer/EventInfo.h"
#include "game/interfaces/multiplayer/IPlayerListInfo.h"
#include "game/interfaces/multiplayer/IUIPlayer.h"
#include "game/interfaces/vehicles/ButtonKey.h"
#include "game/interfaces/vehicles/IInput.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(VoiceDispatcher)

namespace
{
// StepCreate and StepDestroy both walk this list, so an id added here is subscribed and released
// alike. It also needs a branch in OnEvent to have an effect.
constexpr EventId voicedEvents[] = {
    EventId::ShellHit, EventId::VoiceRequired, EventId::TargetAimed, EventId::UnitHealthChanged};
}

void VoiceDispatcher::StepCreate()
{
    m_input->AddSubscriber(*this);
    StaticContainer::Instance().AddSubscriber(*this);
    AddSubscriber(Here().Get<IVoiceManager>());
    for (EventId id : voicedEvents)
        Dispatcher::Subscribe(id, Bind<&VoiceDispatcher::OnEvent>(this));
}

void VoiceDispatcher::StepDestroy()
{
    // Tested here, unlike in StepCreate, so that the remaining subscriptions are still released
    // when the input is gone.
    if (m_input)
        m_input->RemoveSubscriber(*this);
    StaticContainer::Instance().RemoveSubscriber(*this);
    RemoveSubscriber(Here().Get<IVoiceManager>());
    for (EventId id : voicedEvents)
        Dispatcher::Unsubscribe(id, Bind<&VoiceDispatcher::OnEvent>(this));
}

void VoiceDispatcher::Reaction(Message message, Params& parameters)
{
    // A ready request keeps its key and is passed on to this object's own subscribers.
    if (message == Message::VoiceRequest)
        return Request(PickByValue<VoiceEventKey>(parameters));
    if (message != Message::Button && message != Message::ChatMessage)
        return;
    ButtonKey button = PickByValue<ButtonKey>(parameters);
    // A quick phrase brings no line of its own.
    VoiceEventKey key =
        Holds<VoiceEventKey>(parameters) ? PickByValue<VoiceEventKey>(parameters) : VoiceEventKey::ChatCommandBattle;
    // The two messages are told apart by their button as well: a chat message counts only with
    // BattleChat, a button only with Chat and a text that is not empty.
    if (message == Message::ChatMessage && button == ButtonKey::BattleChat)
        Request(key);
    else if (message == Message::Button && button == ButtonKey::Chat && !PickByValue<std::string>(parameters).empty())
    {
        Request(key);
        std::string shown;
        for (const Value& value : parameters)
            shown += (shown.empty() ? "" : ", ") + value.Text();
        Log::Warning(Format("'{0}' reaction on '{1}'; Parameters: {2}", Here().Name, message, shown), this);
    }
}

void VoiceDispatcher::OnEvent(EventId id, const EventInfo& info)
{
    // A lambda, so the cast to EventInfo_U happens only in branches that have already checked the
    // id. The other events carry different info types.
    auto object = [&](int index) -> const Value& { return info.As<EventInfo_U>().Item(index); };
    // The event's number is taken as the key itself, so senders must use the values of
    // VoiceEventKey.
    if (id == EventId::VoiceRequired)
        Request(VoiceEventKey(info.As<EventInfo_I>().int1));
    else if (id == EventId::ShellHit && IsMe(info.As<EventInfo_IIIIV>().int1))
        Request(VoiceEventKey::ShellHit);
    else if (id == EventId::TargetAimed && IsMe(object(0).As<int>()) && object(2).As<bool>() && object(3).As<bool>())
        Request(VoiceEventKey::ShotRequired);
    else if (id == EventId::UnitHealthChanged && IsMe(object(1).As<int>()) && !IsMe(object(0).As<int>()) &&
        object(2).As<int>() > 0)
        Request(VoiceEventKey::GoodShot);
}

void VoiceDispatcher::OnTankKilled(EventId, const EventInfo& info)
{
    if (!IsMe(info.As<EventInfo_II>().int1))
        return;
    Log::Error("MyTankDestroyed", this);
    Request(VoiceEventKey::MyTankDestroyed);
}

// False for every id while there is no own player, so the events that depend on it stay silent.
bool VoiceDispatcher::IsMe(int playerId) const
{
    Ref<IUIPlayer> me = m_mainData->PlayerListInfo().MyPlayer();
    return me && me->ID() == playerId;
}

void VoiceDispatcher::Request(VoiceEventKey key) { Event(Message::VoiceRequest, {key}); }
}
