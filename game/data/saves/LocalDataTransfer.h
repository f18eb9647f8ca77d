#pragma once

#include "engine/base/objects/Injected.h"
#include "game/core/bus/SenderBase.h"
#include "game/interfaces/data/DataKey.h"
#include "game/interfaces/data/link/IDataTransfer.h"

namespace KV
{
class ILogger;

/// Answers the requests of one DataKey locally, at once and with success. The response repeats the request's values.
class LocalDataTransfer final : public ScriptableSenderBase, public virtual IDataTransfer
{
public:
    void Fields(engine::FieldList& fields) override;

    KV::DataKey DataKey() const override { return m_dataKey; }
    void Send(const engine::OrderedMap<std::string, int>& intParameters,
        const engine::OrderedMap<std::string, std::string>& stringParameters,
        const engine::OrderedMap<std::string, engine::Value>& objectParameters) override;

private:
    KV::DataKey m_dataKey{};

    engine::Injected<ILogger> m_logger{"http"};
};
}
