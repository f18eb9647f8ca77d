/*
 * Turns data requests from the message bus into calls of transfers, and their answers back into
 * messages. A DataRequest for the server goes from Reaction to Send, which finds the transfer by
 * its key. The handler subscribes to each transfer it loads, so an answer arrives in the same
 * Reaction and goes on to the handler's own subscribers through DelayEmulation. ServerApproved
 * sets the address that Manager puts before each path, so it should come ahead of the requests
 * meant for that server.
 */
#include "game/data/link/DataHandler.h"

#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Resources.h"
#include "engine/scene/inject/Services.h"
#include "game/core/bus/Message.h"
#include "game/core/log/ILogger.h"
#include "game/core/log/Secrets.h"
#include "game/interfaces/data/DataKey.h"
#include "game/interfaces/data/DataType.h"
#include "game/interfaces/data/link/IServerList.h"
#include "game/interfaces/data/link/Manager.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(DataHandler)

namespace
{
using IntMap = OrderedMap<std::string, int>;
using TextMap = OrderedMap<std::string, std::string>;
using ValueMap = OrderedMap<std::string, Value>;

template<class V> std::string ShownPairs(const OrderedMap<std::string, V>& pairs)
{
    std::string text;
    for (const auto& [name, value] : pairs)
        text += (text.empty() ? "" : ", ") + name + ": " + Secrets::Shown(name, Value(value).Text());
    return "{" + text + "}";
}

/// Formats the parameters for the log, with secrets masked. A value that follows a text counts as that field's value.
std::string Shown(const Params& parameters)
{
    std::string text;
    // The last text seen, by which Secrets decides whether to mask the next value. For "token" and
    // then "abc", the second is shown as the value of a field named token.
    std::string name;
    for (const Value& value : parameters)
    {
        text += text.empty() ? "" : ", ";
        if (value.Is<TextMap>())
            text += ShownPairs(value.As<TextMap>());
        else if (value.Is<ValueMap>())
            text += ShownPairs(value.As<ValueMap>());
        else
            text += Secrets::Shown(name, value.Text());
        if (value.Is<std::string>())
            name = value.As<std::string>();
    }
    return text;
}
}

void DataHandler::StepStart() { m_serverList->AddSubscriber(*this); }

void DataHandler::StepDestroy()
{
    // The server list may already be gone when the nodes are destroyed.
    if (m_serverList)
        m_serverList->RemoveSubscriber(*this);
}

void DataHandler::Reaction(Message message, Params& parameters)
{
    if (message == Message::ServerApproved)
    {
        Http::Manager::Instance().server = PickByValue<std::string>(parameters);
        m_log->Log("[DataHandler] OnServerApproved {0}", Http::Manager::Instance().server);
    }
    // A lambda, so that the type is looked up only after the message has matched.
    auto isForServer = [&] { return PickByValue<DataType>(parameters) == DataType::Server; };
    if (message == Message::DataRequest && isForServer())
        Send(PickByValue<DataKey>(parameters), parameters);
    else if (message == Message::DataResponse && isForServer())
        RunRoutine(DelayEmulation(parameters));
}

Routine DataHandler::DelayEmulation(Params parameters)
{
    // The parameters are a copy, since the caller's reference may not last until the next frame.
    co_await NextFrame();
    Event(Message::DataResponse, std::move(parameters));
}

/// Loads one route for each key. A server route replaces a local route with the same key.
void DataHandler::LoadTransfers()
{
    // The order matters: Set keeps the later transfer of a key, so the server folder has to come
    // last.
    for (const char* folder : {"LocalTransfers", "ServerTransfers"})
        for (const Ref<Asset>& asset : Resources::LoadFolder("Entities/DataTransfers/" + std::string(folder)))
            if (Ref<IDataTransfer> transfer = asset.As<IDataTransfer>())
            {
                Here().TheServices().Fill(*asset);
                transfer->AddSubscriber(*this);
                m_transfers.Set(transfer->DataKey(), transfer);
            }
}

void DataHandler::Send(DataKey dataKey, const Params& parameters)
{
    // Loading is tried again at each request for as long as no transfer has been found.
    if (m_transfers.IsEmpty())
        LoadTransfers();
    const Ref<IDataTransfer>* transfer = m_transfers.Find(dataKey);
    if (!transfer)
        return engine::Log::Error("TranfersDictionary is not contains " + NameOf(dataKey));

    IntMap numbers = PickByValue<IntMap>(parameters);
    TextMap texts = PickByValue<TextMap>(parameters);
    // A single named field takes precedence over the maps, which are emptied first. "id" with 7
    // becomes the number id=7, while "name" with a second text "Bob" becomes the text name=Bob.
    // Index 1 means the second text, as the first is the name itself.
    if (std::string name = PickByValue<std::string>(parameters); !name.empty())
    {
        numbers.Clear();
        texts.Clear();
        if (Holds<std::string>(parameters, 1))
            texts.Set(name, PickByValue<std::string>(parameters, 1));
        else
            numbers.Set(name, PickByValue<int>(parameters));
    }
    m_log->Log("Route for {0}: {1}", NameOf(dataKey), (*transfer)->Description());
    // Checked first, so that the text isn't put together when nobody will see it.
    if (m_log->IsVerboseEnabled())
        m_log->Verbose("Parameters: " + Shown(parameters));
    (*transfer)->Send(numbers, texts, PickByValue<ValueMap>(parameters));
}
}
