#pragma once

#include "engine/base/objects/Injected.h"
#include "engine/scene/Routine.h"
#include "game/core/bus/ISubscriber.h"
#include "game/core/bus/SenderBase.h"
#include "game/interfaces/data/DataKey.h"

namespace KV
{
class IDataHandler;
class IProfile;
class ISocialSettings;
class IUI;
class ScreenLocker;

/// Logs in and registers with an e-mail address and a password. The password goes into the request and nowhere else.
class EMail final : public NodeSenderBase, public virtual ISubscriber
{
public:
    void Reaction(Message message, engine::Params& parameters) override;
    void StepStart() override;
    void StepDestroy() override;

private:
    void RequestAccount(DataKey key, const engine::Params& parameters);
    void RecoverPassword(const std::string& address);
    void OnRegistered(bool success, const engine::Params& answer);
    void OnLoggedIn(bool success, const engine::Params& answer);
    engine::Routine LoadAccount();
    void Notify(const std::string& title, const std::string& text);

    bool m_dataInited = false;
    bool m_hadAddress = false;   // when he registered, which also changes address and password

    engine::Injected<IProfile> m_profile;
    engine::Injected<IDataHandler> m_dataHandler;
    engine::Injected<ISocialSettings> m_socialSettings;
    engine::Injected<ScreenLocker> m_screenLocker;
    engine::Injected<IUI> m_ui;
};
}
