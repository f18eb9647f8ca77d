#pragma once

#include "engine/base/Digest.h"
#include "engine/scene/Component.h"
#include "game/interfaces/data/Request.h"

namespace Http
{
/// The connection to the approved game server, for the whole run.
class Manager final : public engine::Component
{
public:
    static constexpr const char* signatureHeader = "X-SIGNATURE";   // of requests and answers
    static std::string ComputeHash(std::string_view text) { return engine::Sha512(text); }
    using Query = engine::WebFields;

    static Manager& Instance();

    std::string server;   // its address without a slash at the end; empty until one is approved
    std::string sessionToken;   // from the game options

    /// The path begins with a slash.
    engine::Ref<Request> CreateRequest(const std::string& path);
    static void StartAsyncRequest(const engine::Ref<Request>& request, Request::WWWResultCallback success = {},
        Request::WWWResultCallback fail = {});
    int NextRequestNum() { return ++m_requestNum; }   // from 1

    /// Diagnostic reports. Nobody waits for an answer.
    static void ReportStats(const std::string& location, const std::string& action, const Query& query = {});
    static void ReportException(const std::string& action, const std::exception& exception);

    /// A page of the game server's web site, where the session logs the player in.
    static void OpenURL(const std::string& path);
    static void OpenDirectURL(const std::string& url);

    void StepCreate() override;

private:
    static void Open(const std::string& url);

    engine::Injected<KV::ILogger> m_log{"http"};
    int m_requestNum = 0;
};
}
