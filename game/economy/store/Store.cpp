/*
 * Receives store messages, does its own part in Handle, and lets Handle's result decide whether
 * PassOn repeats them to the sub-stores. Purchases go through RequireMoney, which compares the
 * price with the profile's balance, and are then only requested through DataRequest. The followed
 * vehicle in m_currentUnit exchanges messages with the store until another is selected. StepCreate
 * must collect the sub-stores before StepStart initialises them.
 */
#include "game/economy/store/Store.h"

#include "engine/base/Log.h"
#include "engine/base/OrderedMap.h"
#include "engine/base/Value.h"
#include "engine/base/objects/Creatable.h"
#include "engine/scene/SceneObject.h"
#include "game/core/bus/Message.h"
#include "game/core/bus/StaticContainer.h"
#include "game/core/values/Clamper.h"
#include "game/core/values/Currency.h"
#include "game/core/values/CurrencyType.h"
#include "game/core/values/CurrencyValue.h"
#include "game/core/values/Shortfall.h"
#include "game/interfaces/data/DataKey.h"
#include "game/interfaces/data/DataType.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/IUnitHangar.h"
#include "game/interfaces/data/UniversalParams.h"
#include "game/interfaces/data/link/IDataHandler.h"
#include "game/interfaces/data/link/Status.h"
#include "game/interfaces/data/modules/ModuleType.h"
#include "game/interfaces/economy/IBank.h"
#include "game/interfaces/economy/ISubStore.h"
#include "game/interfaces/economy/StoreActionType.h"
#include "game/interfaces/economy/StoreItemType.h"
#include "game/interfaces/progression/ITask.h"
#include "game/interfaces/progression/ITaskManager.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/MessageBoxType.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(Store)

void Store::StepCreate() { m_subStores = Here().GetAll<ISubStore>(); }

void Store::StepStart()
{
    // Each pair of calls links both ways: the store hears the other side, and the other side hears
    // the store's events.
    StaticContainer::Instance().AddSubscriber(*this);
    AddSubscriber(StaticContainer::Instance());
    m_ui->AddSubscriber(*this);
    AddSubscriber(m_ui.TheRef());
    m_dataHandler->AddSubscriber(*this);
    AddSubscriber(m_dataHandler.TheRef());
    for (const Ref<ISubStore>& subStore : m_subStores)
        subStore->Init(*this);
}

void Store::StepDestroy()
{
    LeaveUnit();
    if (m_ui)
        m_ui->RemoveSubscriber(*this);
}

void Store::Reaction(Message message, Params& parameters)
{
    if (Handle(message, parameters))
        PassOn(message, parameters);
}

void Store::PassOn(Message message, const Params& parameters)
{
    for (const Ref<ISubStore>& subStore : m_subStores)
        Tell(*subStore, message, parameters);
}

bool Store::Handle(Message message, const Params& parameters)
{
    switch (message)
    {
    case Message::DataResponse:
        // Both the key and the success flag must match before SlotBought is announced; the
        // sub-stores get the response in either case.
        if (PickByValue<DataKey>(parameters) == DataKey::BuyHangarSlot && PickByValue<bool>(parameters))
            Event(Message::SlotBought);
        return true;
    case Message::UnitHangarSelected:
        return FollowUnit(PickByValue<int>(parameters));
    case Message::BuySlot:
        return OfferSlot();
    case Message::TaskUpdate:
        return UpdateTask(PickByValue<int>(parameters));
    case Message::ChangeNick:
        return ChangeNick(*PickByValue<CurrencyValue>(parameters), PickByValue<std::string>(parameters));
    case Message::MessageBoxResult:
        // A declined box needs nothing from the store itself, but the sub-stores still hear of it.
        if (!PickByValue<bool>(parameters))
            return true;
        if (PickByValue<MessageBoxType>(parameters) == MessageBoxType::ModuleBoost)
        {
            BoostWaitingModule();
            // The sub-stores have just received a StoreAction in place of this answer, so the
            // answer itself is held back.
            return false;
        }
        if (PickByValue<MessageBoxType>(parameters) == MessageBoxType::BuySlot)
            BuySlot();
        return true;
    default:
        return true;
    }
}

bool Store::FollowUnit(int id)
{
    // Selecting the same vehicle again is not passed on, and neither is an id without a hangar
    // vehicle.
    if (m_currentUnit && m_currentUnit->ID() == id)
        return false;
    // Must run before m_currentUnit is overwritten, or the previous vehicle would stay subscribed.
    LeaveUnit();
    m_currentUnit = m_mainData->GetUnitHangar(id);
    if (!m_currentUnit)
        return false;
    AddSubscriber(m_currentUnit);
    m_currentUnit->AddSubscriber(*this);
    return true;
}

void Store::LeaveUnit()
{
    if (!m_currentUnit)
        return;
    RemoveSubscriber(m_currentUnit);
    m_currentUnit->RemoveSubscriber(*this);
}

bool Store::OfferSlot()
{
    Ref<CurrencyValue> price = m_profile->HangarSlotPrice()->Clone();
    // A negative price means no offer: no box appears and the sub-stores are not told.
    if (price->Amount() < 0)
        return false;
    Event(Message::MessageBox,
        {MessageBoxType::BuySlot, "UI_MB_BuySlot_Title", "UI_MB_BuySlot_Message", "UI_MB_Buy", "UI_MB_Cancel", price});
    return true;
}

void Store::BuySlot()
{
    // The balance is checked here, after the player has confirmed; OfferSlot shows the price
    // without checking it.
    if (RequireMoney(*m_profile->HangarSlotPrice()))
        Event(Message::DataRequest, {DataType::Server, DataKey::BuyHangarSlot});
    else
        Log::Warning("Попытка купить ангарное место: не хватает лавэ!");
}

void Store::BoostWaitingModule()
{
    // The answer may arrive when no vehicle is followed, and the action needs the vehicle's id and
    // waiting module.
    if (!m_currentUnit)
        return;
    PassOn(Message::StoreAction,
        {StoreActionType::Boost, StoreItemType::Module, m_currentUnit->ID(),
            std::vector{New<UniversalParams>(Params{m_currentUnit->WaitingModuleType()})}});
}

bool Store::UpdateTask(int index)
{
    // An index outside the active tasks throws; a negative one becomes huge in the cast and throws
    // too.
    const ITask& task = *m_taskManager->ActiveTasks().at(size_t(index));
    const bool isAwarded = task.Status() == Status::Awarded;
    // An awarded task costs its refresh price. A completed one is free, and any other costs its
    // replace price only while the minimum of FreeReplace is not zero.
    const bool costsMoney =
        isAwarded || (m_taskManager->FreeReplace()->Minimum() && task.Status() != Status::Completed);
    if (costsMoney && !RequireMoney(isAwarded ? *task.RefreshPrice() : *task.ReplacePrice()))
    {
        Log::Error("Task updating failed: not enough money!");
        return false;
    }
    Event(Message::DataRequest, {DataType::Server, DataKey::TaskUpdate, OrderedMap<std::string, int>{{"slot", index}}});
    return true;
}

bool Store::ChangeNick(const CurrencyValue& price, const std::string& nick)
{
    if (!RequireMoney(price))
    {
        Log::Warning("Попытка сменить ник: не хватает лавэ!");
        return false;
    }
    Event(Message::DataRequest, {DataType::UI, DataKey::ChangeNickName, nick});   // the profile asks the server
    return true;
}

bool Store::RequireMoney(const CurrencyValue& price)
{
    // Null means the balance covers the price. Otherwise the player sees a message box at once, so
    // callers need only log and stop, and should not call this merely to ask.
    Ref<CurrencyValue> missing = Shortfall(m_profile->Balance(), price);
    if (missing)
        NotEnoughMoney(missing);
    return !missing;
}

void Store::NotEnoughMoney(Ref<CurrencyValue> missing)
{
    const bool isExperience = missing->Type() == CurrencyType::Exp;
    const char* title = isExperience ? "UI_MB_No_Experience_Title" : "UI_MB_No_Money_Title";
    const char* text = isExperience ? "UI_MB_No_Experience_Text" : "UI_MB_No_Money_Text";
    // A lack of experience gets a plain notice and the bank is not consulted. For other
    // currencies, the button to the bank appears only if the bank offers that type.
    if (isExperience)
        Event(Message::MessageBox, {MessageBoxType::NotEnoughMoney, title, text, "UI_Ok", missing});
    else if (m_bank->AvailabilityCheckDonationType(missing->Type()))
        Event(
            Message::MessageBox, {MessageBoxType::NotEnoughMoney, title, text, "UI_Go_To_Bank", "UI_Cancel", missing});
    else
        Event(Message::MessageBox, {MessageBoxType::NotEnoughMoneyNotification, title, text, "UI_Ok", missing});
}
}
