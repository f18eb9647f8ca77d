/*
 * Takes notifications from the server's data to the screen and sends the player's answer back.
 * Accept turns new entries into a batch, LoadPictures moves them to the waiting list as their
 * pictures arrive, and CheckNotifications asks the interface to show them. The pressed button
 * returns as a message and goes to the server through Report.
 */
#include "game/chat/mail/MailBox.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "game/chat/mail/UINotification.h"
#include "game/core/bus/IRoutineManager.h"
#include "game/core/bus/Message.h"
#include "game/core/json/Extract.h"
#include "game/interfaces/data/DataKey.h"
#include "game/interfaces/data/DataType.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/ServerDataType.h"
#include "game/interfaces/data/link/IDataHandler.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELWindow.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(MailBox)

void MailBox::Fields(FieldList& fields)
{
    NodeSenderBase::Fields(fields);
    fields("debug", m_debug);
}

void MailBox::StepStart()
{
    m_ui->AddSubscriber(*this);
    AddSubscriber(*m_ui);
    AddSubscriber(*m_dataHandler);
}

void MailBox::StepDestroy() { m_ui->RemoveSubscriber(*this); }

void MailBox::Reaction(Message message, Params& parameters)
{
    if (message == Message::NotificationResult)
        Report(*PickByValue<IUINotification>(parameters), PickByValue<int>(parameters));
    else if (message == Message::ServerDataReceived &&
        PickByValue<ServerDataType>(parameters) == ServerDataType::Notifications)
        Accept(PickByValue<Json>(parameters));
}

/// What arrives before the hangar tutorial is complete is dropped; the server sends it again.
void MailBox::Accept(const Json& list)
{
    constexpr const char* createdLine = "'{0}' create notification '{1}'";
    // Comes before any id is recorded, so the same notifications are still new when they arrive
    // again.
    if (!m_profile->HangarTutorialCompleted())
        return;
    if (!list.IsList())
        return Log::Info(Format(createdLine, Here().Name, "NOTIFICATIONS IS NULL"));

    Notifications batch;
    for (const Json& entry : list.Items())
    {
        // The id is remembered at the first sight of an entry, so a repeat is skipped even while
        // its picture is loading or after it was shown.
        const int id = ExtractOrDefault(entry, "id", 0);
        if (!entry.IsObject())
            Log::Warning("skipped a malformed notification", this);
        else if (m_notificationsInProcess.insert(id).second)
        {
            Ref<UINotification> notification = UINotification::Create(id, entry);
            if (m_debug)
                Log::Info(Format(createdLine, Here().Name, notification->ToString()));
            batch.push_back(notification);
        }
    }
    RunRoutine(LoadPictures(std::move(batch)));
}

Routine MailBox::LoadPictures(Notifications batch)
{
    // One picture at a time, which keeps the server's order within a batch.
    for (const Ref<IUINotification>& notification : batch)
    {
        // The callback holds its own reference to the notification, so the object is there
        // whenever the picture comes.
        m_routineManager->SetSpriteByURL(
            notification->ImageUri(), [notification](const Ref<Sprite>& sprite) { notification->SetSprite(sprite); });
        co_await Until([&] { return notification->Loaded(); });
        m_notifications.push_back(notification);
    }
}

void MailBox::CheckNotifications()
{
    if (m_debug)
        Log::Info(Format("'{0}' CheckNotifications '{1}'", Here().Name, int(m_notifications.size())));
    if (!m_profile->HangarTutorialCompleted())
        return;
    // The list is emptied before the first request goes out, so a nested call can't show an entry
    // twice or disturb this loop.
    for (const Ref<IUINotification>& notification : std::exchange(m_notifications, {}))
        Event(Message::LayoutRequest, {KELWindow::Notification, notification});
}

void MailBox::Report(IUINotification& notification, int button)
{
    // Button() also carries out the button's action, so it must be called just once for each
    // press. Pressing Acquire on notification 12 sends id "12" and button "Acquire".
    const OrderedMap<std::string, std::string> form{
        {"id", std::to_string(notification.ID())}, {"button", NameOf(notification.Button(button))}};
    Event(Message::DataRequest, {DataType::Server, DataKey::NotificationCallback, form});
}
}
