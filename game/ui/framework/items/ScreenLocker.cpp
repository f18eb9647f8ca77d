/*
 * Turns requests to the server and their answers into LockUI messages. StepStart subscribes to a
 * set of services, and StepDestroy undoes this. Reaction locks on DataRequest and unlocks on
 * DataResponse, while UnitHangarSelected makes it follow another unit's messages. Lock passes on
 * only changes of state.
 */
#include "game/ui/framework/items/ScreenLocker.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "game/core/bus/Message.h"
#include "game/interfaces/battle/statistics/IStatistics.h"
#include "game/interfaces/clans/IClanController.h"
#include "game/interfaces/data/DataKey.h"
#include "game/interfaces/data/DataType.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/ISceneManager.h"
#include "game/interfaces/data/IUnitHangar.h"
#include "game/interfaces/data/link/IDataHandler.h"
#include "game/interfaces/economy/IControllerForItemProduction.h"
#include "game/interfaces/economy/IStore.h"
#include "game/interfaces/ui/IUI.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(ScreenLocker)

void ScreenLocker::Fields(FieldList& fields)
{
    NodeSenderBase::Fields(fields);
    fields("notLockScreen", m_notLockScreen);
}

std::vector<Ref<ISender>> ScreenLocker::Senders() const
{
    // Subscribing and unsubscribing both use this list, so a service added here is covered by
    // both.
    return {m_ui.TheRef(), m_dataHandler.TheRef(), m_mainData.TheRef(), m_profile.TheRef(), m_store.TheRef(),
        m_statistics.TheRef(), m_clans.TheRef(), m_productions.TheRef()};
}

void ScreenLocker::StepStart()
{
    // This goes the other way from the loop below: the UI subscribes to this object in order to
    // receive LockUI.
    AddSubscriber(m_ui.TheRef());
    for (const Ref<ISender>& sender : Senders())
        sender->AddSubscriber(*this);
}

void ScreenLocker::StepDestroy()
{
    for (const Ref<ISender>& sender : Senders())
        sender->RemoveSubscriber(*this);
    // The followed unit is not in Senders(), so it has to be released separately.
    if (m_currentUnit)
        m_currentUnit->RemoveSubscriber(*this);
}

void ScreenLocker::Reaction(Message message, Params& parameters)
{
    if (message == Message::UnitHangarSelected)
        return Follow(PickByValue<int>(parameters));
    if (message != Message::DataRequest && message != Message::DataResponse)
        return;
    // A key listed in m_notLockScreen is ignored for requests and answers alike, so it neither
    // locks nor unlocks.
    const bool isPassedOver =
        std::ranges::find(m_notLockScreen, PickByValue<DataKey>(parameters)) != m_notLockScreen.end();
    if (PickByValue<DataType>(parameters) == DataType::Server && !isPassedOver)
        Lock(message == Message::DataRequest);
}

void ScreenLocker::Follow(int unitID)
{
    // Selecting the same unit again keeps the existing subscription.
    if (m_currentUnit && m_currentUnit->ID() == unitID)
        return;
    // The old unit must be released before the next assignment replaces the only reference to it
    // held here.
    if (m_currentUnit)
        m_currentUnit->RemoveSubscriber(*this);
    m_currentUnit = m_mainData->GetUnitHangar(unitID);
    // If no unit is found, none is followed until the next selection.
    if (m_currentUnit)
        m_currentUnit->AddSubscriber(*this);
}

void ScreenLocker::Lock(bool locked)
{
    // Unlocking works in battle too, since an answer may arrive after the battle has begun.
    if (locked == m_isLocked || (locked && m_sceneManager->InBattle()))
        return;
    // The state is stored before the event goes out, so a call that comes back during the event
    // already sees the new value.
    m_isLocked = locked;
    Event(Message::LockUI, {locked});
}
}
