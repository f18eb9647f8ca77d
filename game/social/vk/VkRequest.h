#pragma once

#include "engine/base/text/Json.h"
#include "engine/net/WebCall.h"

namespace KV::Vkontakte
{
/// One call of VK's web API. It is sent when it is made; a routine waits for it with `co_await Until(request)`.
class VkRequest
{
public:
    VkRequest(const std::string& methodName, engine::WebFields parameters);

    bool IsDone() const { return m_call.IsDone(); }
    /// Holds "response" or "error". It is null after a network failure.
    engine::Json Answer() const;

private:
    engine::WebCall m_call;
};
}
