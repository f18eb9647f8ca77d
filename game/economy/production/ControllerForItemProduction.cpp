/*
 * Runs the production screen's traffic over the message bus. A change of the bank's items builds
 * the catalogue; a request from the map becomes a form for the server; the answer rebuilds the
 * catalogue and goes out as an event for the production concerned. The catalogue is replaced as a
 * whole rather than updated, so its button states and times are those of the moment it was built.
 * Answers that arrive before the first catalogue are dropped.
 */
#include "game/economy/production/ControllerForItemProduction.h"

#include "engine/base/Log.h"
#include "engine/base/OrderedMap.h"
#include "engine/base/Value.h"
#include "game/core/bus/ISender.h"
#include "game/core/bus/Message.h"
#include "game/core/bus/PickByName.h"
#include "game/core/json/JsonPrefs.h"
#include "game/interfaces/data/DataKey.h"
#include "game/interfaces/data/DataType.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/IDataContainer.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/link/Error.h"
#include "game/interfaces/data/link/IDataHandler.h"
#include "game/interfaces/economy/Buff.h"
#include "game/interfaces/economy/Consumable.h"
#include "game/interfaces/economy/CurrencyMine.h"
#include "game/interfaces/economy/GlobalMapTypeButton.h"
#include "game/interfaces/economy/GlobalMapTypeProduct.h"
#include "game/interfaces/economy/IBank.h"
#include "game/interfaces/economy/ProductData.h"
#include "game/interfaces/economy/Productions.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/MessageBoxType.h"

using namespace engine;

namespace KV
{
std::vector<Ref<ISender>> ControllerForItemProduction::Senders() const
{
    return {m_ui.TheRef(), m_profile.TheRef(), m_bank.TheRef(), m_dataHandler.TheRef()};
}

void ControllerForItemProduction::StepStart()
{
    // The bus is used both ways: the UI and the data handler hear this controller's events, and
    // the loop below lets it hear the four senders. Without the data handler here, SendRequest
    // would not reach it.
    AddSubscriber(m_ui.TheRef());
    AddSubscriber(m_dataHandler.TheRef());
    for (const Ref<ISender>& sender : Senders())
        sender->AddSubscriber(*this);
}

void ControllerForItemProduction::StepDestroy()
{
    // A sender may already be gone at teardown, hence the null test.
    for (const Ref<ISender>& sender : Senders())
        if (sender)
            sender->RemoveSubscriber(*this);
}

void ControllerForItemProduction::Reaction(Message message, Params& parameters)
{
    // Until both tutorials are completed the catalogue is not built from here, and OnAnswer then
    // ignores answers too.
    if (message == Message::BankItemsChanged && m_profile->BattleTutorialCompleted() &&
        m_profile->HangarTutorialCompleted())
    {
        BuildCatalogue();
        AnnounceWaitingMines();
    }
    else if (message == Message::GlobalProductionSendData)
        SendRequest(parameters);
    else if (message == Message::DataResponse && PickByValue<DataType>(parameters) == DataType::Server)
        OnAnswer(parameters);
}

/// The profile learns here which bought buffs are active: it is loaded before there is a catalogue.
void ControllerForItemProduction::BuildCatalogue()
{
    // Makes a new object each time, so a reference taken from ProductionData earlier keeps showing
    // the old state.
    m_productionData =
        New<ProductData>(GameData::options->individualProduction, *m_dataContainer, *m_profile, m_ui->Consumables());
    std::vector<int> active;
    // Active means that the cooldown ends later than now: at time 1000 a CoolDown of 1500 counts,
    // one of 1000 or 0 does not.
    for (const Ref<Productions>& production : m_productionData->ProductionsData())
        if (production->buff && double(production->buff->CoolDown) > GameData::CorrectedCurrentTimeStamp())
            active.push_back(production->buff->buffId);
    // Replaces the profile's list, so buffs whose cooldown has run out drop off it.
    m_profile->SetBuyingBuffs(std::move(active));
}

void ControllerForItemProduction::AnnounceWaitingMines() const
{
    // Picks mines that were started (DeathTime is set) but not yet collected from (LastGetTime is
    // 0). Needs a catalogue, so BuildCatalogue has to run first.
    for (const Ref<Productions>& production : m_productionData->ProductionsData())
        if (Ref<CurrencyMine> mine = production->currencyMine; mine && mine->DeathTime != 0 && mine->LastGetTime == 0)
            KELGUI::Event(KELEvent::GoldMine,
                {mine->TypeButton, production->Id, mine->DeathTime, mine->LastGetTime,
                    production->GapBetweenTakeReward});
}

void ControllerForItemProduction::SendRequest(const Params& parameters)
{
    // The parameters are found by their type, not their position, so a sender may order them
    // freely.
    const auto kind = PickByValue<GlobalMapTypeProduct>(parameters);
    OrderedMap<std::string, int> form;
    if (kind == GlobalMapTypeProduct::None)
        Log::Error("Отправлен пустой тип");
    else
        form.Set("id", PickByValue<int>(parameters));
    // The vehicle is a second int beside the production's id, which a search by type could not
    // tell apart; it is therefore picked by name.
    if (kind == GlobalMapTypeProduct::buyingConsumable)
        form.Set("tankId", PickByName<Message::GlobalProductionSendData, int>(parameters, "vehicleId"));
    Event(Message::DataRequest, {DataType::Server, PickByValue<DataKey>(parameters), form});
}

/// The link has applied the answer's changes to the profile, so a new catalogue holds the new state.
void ControllerForItemProduction::OnAnswer(const Params& answer)
{
    // Answers to other requests pass through the same message, so those with a key outside this
    // set are left alone.
    static const std::set keys{
        DataKey::BuyingConsumGet, DataKey::BuyingConsumApply, DataKey::BuffGet, DataKey::CurrencyMine};
    const DataKey key = PickByValue<DataKey>(answer);
    if (!keys.contains(key) || !m_productionData)
        return;
    // No document at all means that the link gave no answer, unlike a refusal, which comes as a
    // document with a status.
    Ref<JsonPrefs> document = PickByValue<JsonPrefs>(answer);
    if (!document)
    {
        Log::Info("Потеряна связь с сервером");
        return Tell("UI_MB_NoAnswer");
    }
    // A missing status reads as 0 and so counts as a refusal.
    if (document->ValueInt("status", 0) != 1)
        return ReportError(*document);

    // Must come before the search below: the events sent by Report take their times and button
    // types from the new catalogue.
    BuildCatalogue();
    // The id comes from a map of the same type as the form SendRequest fills under "id". If no
    // production has it, nothing is reported.
    const int id = PickByValue<OrderedMap<std::string, int>>(answer).Get("id");
    for (const Ref<Productions>& production : m_productionData->ProductionsData())
        if (production->Id == id)
            Report(key, *production);
}

void ControllerForItemProduction::Report(DataKey key, const Productions& production)
{
    // The constructor of Productions sets at most one of these three, so the order of the tests
    // does not matter. The receivers get times first, then the production's id, then the button
    // type.
    if (Ref<Consumable> exchange = production.exchangeCons)
        Event(Message::ExchangeConsumable, {exchange->startTimeReceipt, production.Id, exchange->TypeButton});
    else if (Ref<Buff> buff = production.buff)
        Event(Message::BuyingBuffs, {buff->CoolDown, buff->DeathTime, production.Id, buff->TypeButton});
    else if (Ref<CurrencyMine> mine = production.currencyMine)
        Event(Message::GoldMine, {mine->DeathTime, mine->LastGetTime, production.Id, mine->TypeButton});
    // Success of the other two keys, BuyingConsumGet and CurrencyMine, shows no message box; the
    // event above is their whole report.
    if (key == DataKey::BuyingConsumApply || key == DataKey::BuffGet)
        Tell("UI_MB_IndividProduct_Deal");
}

void ControllerForItemProduction::ReportError(const JsonPrefs& answer)
{
    using Http::Error;
    static const std::map<Error, const char*> texts = {
        {Error::INDIVIDUAL_PRODUCTION_ALREADY_INSTALLED, "UI_MB_ItemProduction_ALREADY_INSTALLED"},
        {Error::INDIVIDUAL_PRODUCTION_RECEIVING_NOT_ALLOWED, "UI_MB_ItemProduction_NOT_ALLOWED"},
        {Error::INDIVIDUAL_PRODUCTION_AWARD_RECEIVED, "UI_MB_ItemProduction_AWARD_RECEIVED"},
        {Error::INDIVIDUAL_PRODUCTION_NOT_FOUND, "UI_MB_ItemProduction_NOT_FOUND"},
    };
    // A missing error code reads as 0. A code without an entry in the table gets the general
    // refusal text, so new codes still produce a message.
    if (auto text = texts.find(Error(answer.ValueInt("error", 0))); text != texts.end())
        Tell(text->second);
    else
        Tell("UI_MB_ItemProduction_Refused");
}

void ControllerForItemProduction::Tell(const char* text)
{
    // The title, text and button are passed as text keys, not as finished wording.
    Event(Message::MessageBox, {MessageBoxType::Notification, "UI_MB_IndividProduct_Title", text, "UI_Ok"});
}
}
