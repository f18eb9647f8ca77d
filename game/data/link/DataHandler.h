#pragma once

#include "engine/inject/Injected.h"
#include "game/core/bus/SenderBase.h"
#include "game/interfaces/data/IDataHandler.h"
#include "game/interfaces/data/IDataTransfer.h"

namespace KV
{
class ILogger;
class IServerList;

/// Hands each request to its route. Listeners hear an answer a frame after it came, so never while they ask.
class DataHandler : public NodeSenderBase, public virtual IDataHandler
{
public:
    void StepStart() override;
    void StepDestroy() override;
    void Reaction(Message message, engine::Params& parameters) override;

    /// The parameters hold a name and its number or text, or maps of them.
    void Send(DataKey dataKey, const engine::Params& parameters);

private:
    void LoadTransfers();
    engine::Routine DelayEmulation(engine::Params parameters);

    engine::OrderedMap<DataKey, engine::Ref<IDataTransfer>> m_transfers;   // filled at the first request
    engine::Injected<IServerList> m_serverList;
    engine::Injected<ILogger> m_log{"http"};
};
}
