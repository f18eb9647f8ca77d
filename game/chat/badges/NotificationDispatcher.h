/*
 * Declares the node that owns the hangar's badges and stands between the game's messages and
 * whoever displays them. The listed badges are copied into a dictionary by kind, and the handlers
 * work on that dictionary.
 */
#pragma once

#include "engine/base/objects/Injected.h"
#include "game/chat/badges/Notification.h"
#include "game/core/bus/SenderBase.h"
#include "game/interfaces/chat/INotificationDispatcher.h"

namespace KV
{
class IProfile;
class IStore;
class IUI;
enum class VNPage : int;

/// Keeps the hangar's badges and announces their changes with NotificationUpdate.
class NotificationDispatcher final : public NodeSenderBase, public virtual INotificationDispatcher
{
public:
    void Reaction(Message message, engine::Params& parameters) override;
    void Fields(engine::FieldList& fields) override;
    void StepCreate() override;
    void StepStart() override;
    void StepDestroy() override;

private:
    void Init();
    void OnPage(VNPage page);
    void OnWindowAppeared(KELWindow window);
    void OnNotification(const engine::Params& parameters);
    // With `store` false the badge is announced without changing its stored state.
    void ShowNotification(Notification& badge, NotificationState state, bool store);
    void RefreshModuleBadge();

    std::vector<Notification> m_notifications;   // as the template lists them
    engine::OrderedMap<NotificationType, engine::Ref<Notification>> m_notifDict;
    engine::Ref<IUnitHangar> m_selectedUnit;   // the vehicle last confirmed as selected
    // Set only when Init got through all badges; until then each profile update tries again.
    bool m_profileInited = false;

    engine::Injected<IStore> m_store;
    engine::Injected<IMainData> m_mainData;
    engine::Injected<IProfile> m_profile;
    engine::Injected<IUI> m_ui;
};
}
