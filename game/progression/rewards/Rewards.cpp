/*
 * Follows the daily bonus from the server's data to the claim. Bonus data creates the calendar,
 * later profile data sets its current day and obtained flag, and closing the bonus window sends
 * the claim. Messages arrive through Reaction, which needs the subscriptions made in StepStart.
 */
#include "game/progression/rewards/Rewards.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "game/core/bus/ISender.h"
#include "game/core/bus/Message.h"
#include "game/core/bus/SenderBase.h"
#include "game/interfaces/ads/IAppsFlyerImpl.h"
#include "game/interfaces/data/DataKey.h"
#include "game/interfaces/data/DataType.h"
#include "game/interfaces/data/IDataContainer.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/ServerDataType.h"
#include "game/interfaces/data/link/IDataHandler.h"
#include "game/interfaces/progression/IUIDailyAwards.h"
#include "game/interfaces/progression/IUIDailyBonus.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/progression/rewards/DailyAwards.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(Rewards)

void Rewards::Fields(FieldList& fields)
{
    NodeSenderBase::Fields(fields);
    fields("sendRequestOnCloseWindow", m_sendRequestOnCloseWindow);
}

std::vector<Ref<ISender>> Rewards::Senders() const
{
    return {m_ui.TheRef(), m_dataContainer.TheRef(), m_profile.TheRef()};
}

// Subscribes in both directions: this object listens to its senders, while the UI and the data
// handler listen to it. Without the handler, the claim's request doesn't reach it.
void Rewards::StepStart()
{
    for (const Ref<ISender>& sender : Senders())
        sender->AddSubscriber(*this);
    AddSubscriber(m_ui.TheRef());
    if (m_dataHandler)
        AddSubscriber(m_dataHandler.TheRef());
}

// A sender may be gone by this point, hence the check that StepStart does without.
void Rewards::StepDestroy()
{
    for (const Ref<ISender>& sender : Senders())
        if (sender)
            sender->RemoveSubscriber(*this);
}

void Rewards::Reaction(Message message, Params& parameters)
{
    if (message == Message::ServerDataReceived)
        TakeServerData(parameters);
    else if (message == Message::WindowClosed && PickByValue<KELWindow>(parameters) == KELWindow::DailyBonus)
        Claim();
}

void Rewards::TakeServerData(const Params& parameters)
{
    const ServerDataType type = PickByValue<ServerDataType>(parameters);
    // New bonus data replaces the calendar, so day and obtained flag start afresh until the next
    // profile data. Profile data that comes before any calendar is ignored.
    if (type == ServerDataType::BonusesData)
        m_dailyAwards = New<DailyAwards>(PickByValue<std::vector<Ref<IUIDailyBonus>>>(parameters));
    else if (type == ServerDataType::ProfileData && m_dailyAwards)
    {
        m_dailyAwards->SetIndex(PickByValue<int>(parameters));
        // With requests switched off the reward is shown as not obtained, whatever the profile
        // says.
        m_dailyAwards->SetObtained(m_sendRequestOnCloseWindow && PickByValue<bool>(parameters));
    }
}

void Rewards::Claim()
{
    if (!m_sendRequestOnCloseWindow)
        return;
    // Tracking is optional and must not hold up the request below.
    if (m_attribution)
        m_attribution->TrackDailyBonus(m_profile->ID());
    Event(Message::DataRequest, {DataType::Server, DataKey::GetDaily});
}
}
