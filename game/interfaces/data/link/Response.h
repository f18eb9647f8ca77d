#pragma once

#include "engine/net/WebCall.h"
#include "game/core/json/JsonPrefs.h"
#include "game/interfaces/data/link/Error.h"

namespace KV
{
class ILogger;
class IProfile;
}

namespace Http
{
/// The answer to one request. Its device id and profile changes are applied before the caller sees it.
class Response final : public engine::Object
{
public:
    Response() = default;
    /// Verifies the signature, a digest of key, request signature and body, before it reads anything.
    Response(const engine::WebCall& call, const std::string& requestSignature, KV::ILogger& log, KV::IProfile& profile);

    bool HaveErrors = true;   // until the answer has passed every check and reports success
    std::string error;   // why it failed
    bool IsLost = false;   // the connection broke before a whole answer came
    Http::Error ServerError = Http::Error::NO_ERROR;   // INTERNAL_SERVER_ERROR for failures that the client detects
    int64_t status = -1;
    int HttpStatusCode = 0;   // of the status line
    std::string HttpStatusMessage;
    engine::WebHeaders Headers;
    std::string text;
    engine::Ref<KV::JsonPrefs> Prefs;   // none unless the answer is a signed JSON object

    /// Returns the answer as a plain tree, or Null without Prefs.
    const engine::Json& Data() const;
    bool IsNetworkError() const { return HaveErrors || Headers.empty(); }

    /// Creates the answer for a request that could not be sent.
    static engine::Ref<Response> Failed(std::string why);

private:
    bool HasArrived(const engine::WebCall& call, KV::ILogger& log);
    bool HasRightSignature(const std::string& requestSignature, KV::ILogger& log);
    bool Parse(KV::ILogger& log);
    bool ReadStatus(KV::ILogger& log);
    void TakeRefusal(KV::ILogger& log);
    void TakeSuccess(KV::IProfile& profile, KV::ILogger& log);
    bool Fail(std::string why, KV::ILogger& log);
};
}
