#pragma once

#include "engine/base/objects/Injected.h"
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
    /// The caller's fields. Call appends the common fields; fields added after it are not sent.
    engine::WebFields Form;
    engine::WebFields Headers;

    /// Sends the request, waits for the answer and calls one of the callbacks. Either may be empty.
    static engine::Routine Call(engine::Ref<Request> request, WWWResultCallback success, WWWResultCallback fail);
    /// Returns the underlying web call, or none when the request has not been sent.
    const std::optional<engine::WebCall>& Result() const { return m_call; }
    /// Returns the checked answer. Use it only after the call has ended.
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
