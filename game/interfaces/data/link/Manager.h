#pragma once

#include "engine/base/text/Digest.h"
#include "engine/scene/Component.h"
#include "game/interfaces/data/link/Request.h"

namespace Http
{
/// The connection to the approved game server, for the whole run.
class Manager final : public engine::Component
{
public:
    static constexpr const char* signatureHeader = "X-SIGNATURE";   // of requests and answers
    static constexpr const char* ROUTE_PROFILE = "/public/profile/";
    static std::string ComputeHash(std::string_view text) { return engine::Sha512(text); }
    using Query = engine::WebFields;

    static Manager& Instance();
    /// Whether the server, and with it the player's garage, is on this computer and out of reach for others.
    static bool IsServerOnThisComputer();

    std::string server;   // the base address, without a trailing slash; empty until a server is approved
    std::string sessionToken;   // from the game options; a new password brings a new one

    /// Creates a request for a path on the server. The path begins with a slash.
    engine::Ref<Request> CreateRequest(const std::string& path);
    static void StartAsyncRequest(const engine::Ref<Request>& request, Request::WWWResultCallback success = {},
        Request::WWWResultCallback fail = {});
    int NextRequestNum() { return ++m_requestNum; }   // from 1

    /// These post diagnostic reports to the server's log. A failure is only logged.
    static void ReportStats(const std::string& location, const std::string& action, const Query& query = {});
    static void ReportException(const std::string& action, const std::exception& exception);

    /// Opens a page of the game server's web site in the browser. Others may see its address, so the server first gives
    /// a ticket that logs in once.
    static void OpenURL(const std::string& path);
    static void OpenDirectURL(const std::string& url);

    void StepCreate() override;

private:
    static void Open(const std::string& url);

    engine::Injected<KV::ILogger> m_log{"http"};
    int m_requestNum = 0;
};
}
