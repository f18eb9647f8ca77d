/*
 * Declares the bus node behind the daily bonus. It owns the calendar that the screens read through
 * DailyRewards, while the injected services bring the data in and carry the claim out.
 */
#pragma once

#include "engine/base/objects/Injected.h"
#include "game/core/bus/SenderBase.h"
#include "game/interfaces/progression/IRewards.h"

namespace KV
{
class IAppsFlyerImpl;
class IDataContainer;
class IDataHandler;
class IProfile;
class ISender;
class IUI;
class IUIDailyAwards;

/// Keeps the calendar of the daily bonus, and claims today's reward when its window closes.
class Rewards final : public NodeSenderBase, public virtual IRewards
{
public:
    // Null until the first bonus data arrives, so callers must check it.
    engine::Ref<IUIDailyAwards> DailyRewards() const override { return m_dailyAwards; }

    void Reaction(Message message, engine::Params& parameters) override;
    void Fields(engine::FieldList& fields) override;
    void StepStart() override;
    void StepDestroy() override;

private:
    std::vector<engine::Ref<ISender>> Senders() const;
    void TakeServerData(const engine::Params& parameters);
    void Claim();

    // A scene can override this through Fields. When false, closing the window neither tracks nor
    // claims anything.
    bool m_sendRequestOnCloseWindow = true;
    engine::Ref<IUIDailyAwards> m_dailyAwards;

    engine::Injected<IProfile> m_profile;
    engine::Injected<IDataContainer> m_dataContainer;
    engine::Injected<IDataHandler> m_dataHandler{engine::Optional};   // the bot sandbox has no server
    engine::Injected<IUI> m_ui;
    engine::Injected<IAppsFlyerImpl> m_attribution{engine::Optional};
};
}
