#pragma once

#include "engine/base/objects/Injected.h"
#include "game/core/bus/SenderBase.h"
#include "game/interfaces/data/link/IDataHandler.h"
#include "game/interfaces/data/link/IDataTransfer.h"

namespace KV
{
class ILogger;
class IServerList;

/// Passes each request to its transfer. Subscribers get the answer one frame after it arrived, never inside their own
/// request.
class DataHandler : public NodeSenderBase, public virtual IDataHandler
{
public:
    void StepStart() override;
    void StepDestroy() override;
    void Reaction(Message message, engine::Params& parameters) override;

    /// Routes a request. The parameters are a field's name with its int or text value, or maps of such fields.
    void Send(DataKey dataKey, const engine::Params& parameters);

private:
    void LoadTransfers();
    engine::Routine DelayEmulation(engine::Params parameters);

    engine::OrderedMap<DataKey, engine::Ref<IDataTransfer>> m_transfers;   // filled at the first request
    engine::Injected<IServerList> m_serverList;
    engine::Injected<ILogger> m_log{"http"};
};
}
