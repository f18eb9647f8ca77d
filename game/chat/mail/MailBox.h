#pragma once

#include "engine/base/objects/Injected.h"
#include "game/core/bus/SenderBase.h"
#include "game/interfaces/chat/IMailBox.h"
#include "game/interfaces/chat/IUINotification.h"

namespace engine
{
class Json;
}

namespace KV
{
class IDataHandler;
class IProfile;
class IRoutineManager;
class IUI;

/// Collects the game server's notifications, loads their pictures, shows each once and reports the pressed button.
class MailBox final : public NodeSenderBase, public virtual IMailBox
{
public:
    void CheckNotifications() override;

    void Reaction(Message message, engine::Params& parameters) override;
    void Fields(engine::FieldList& fields) override;
    void StepStart() override;
    void StepDestroy() override;

private:
    using Notifications = std::vector<engine::Ref<IUINotification>>;

    void Accept(const engine::Json& list);
    engine::Routine LoadPictures(Notifications batch);
    void Report(IUINotification& notification, int button);

    bool m_debug = false;
    std::set<int> m_notificationsInProcess;   // ids accepted in this run
    Notifications m_notifications;   // loaded, waiting to be shown

    engine::Injected<IProfile> m_profile;
    engine::Injected<IDataHandler> m_dataHandler;
    engine::Injected<IRoutineManager> m_routineManager;
    engine::Injected<IUI> m_ui;
};
}
