#pragma once

#include "engine/base/Injected.h"
#include "engine/net/WebCall.h"
#include "engine/scene/Routine.h"

namespace KV
{
class IDevelopmentData;
class ILogger;
class IMailRuData;
class IPlatform;
class IProfile;
class ISocialSettings;
class ISteamData;
}

namespace Http
{
class Response;

/// One signed HTTP request to the game server. Manager creates it, and it is used once.
class Request final : public engine::Object
{
public:
    using WWWResultCallback = std::function<void(Response&)>;

    explicit Request(std::string url) : Url(std::move(url)) {}

    const std::string Url;
    /// The caller's fields; what is added after the start is not sent. The common ones come behind them.
    engine::WebFields Form;
    engine::WebFields Headers;

    /// Sends it and calls one of the two, if it is there.
    static engine::Routine Call(engine::Ref<Request> request, WWWResultCallback success, WWWResultCallback fail);
    /// The answer, once the call is over.
    const engine::Ref<Response>& GetResponse();

private:
    engine::WebFields CommonFields() const;
    void Send();
    void Report(double seconds, const WWWResultCallback& success, const WWWResultCallback& fail);
    void LogForm() const;

    engine::Injected<KV::ISocialSettings> m_socialSettings;
    engine::Injected<KV::IDevelopmentData> m_developmentData;
    engine::Injected<KV::IProfile> m_profile;
    engine::Injected<KV::IPlatform> m_platform{engine::Optional};
    engine::Injected<KV::ISteamData> m_steamData{engine::Optional};
    engine::Injected<KV::IMailRuData> m_mailRuData{engine::Optional};
    engine::Injected<KV::ILogger> m_log{"http"};

    std::string m_signature;
    std::optional<engine::WebCall> m_call;   // none when it could not be sent
    engine::Ref<Response> m_response;
};
}
