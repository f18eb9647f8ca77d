/*
 * Answers a data request without a server: Send raises DataResponse with the request's own maps
 * and true as the flag for success. The key comes from the asset's fields, so each asset answers
 * for one DataKey.
 */
#include "game/data/saves/LocalDataTransfer.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "game/core/bus/Message.h"
#include "game/core/log/ILogger.h"
#include "game/interfaces/data/DataType.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(LocalDataTransfer)

void LocalDataTransfer::Fields(FieldList& fields)
{
    ScriptableSenderBase::Fields(fields);
    fields("dataKey", m_dataKey);
}

void LocalDataTransfer::Send(const OrderedMap<std::string, int>& intParameters,
    const OrderedMap<std::string, std::string>& stringParameters,
    const OrderedMap<std::string, Value>& objectParameters)
{
    m_logger->Error("Local Send!");
    Event(
        Message::DataResponse, {DataType::Server, m_dataKey, true, intParameters, stringParameters, objectParameters});
}
}
