/*
 * Sends one signed form to the server and hands the answer to one of two callbacks. Call drives
 * it: Send adds the common fields, signs the body and starts the web call, then the routine waits,
 * and Report picks the callback. GetResponse builds the Response from the finished call and keeps
 * it for later callers. A request is meant for one sending, since Send appends to Form and Headers
 * without clearing them.
 */
#include "game/interfaces/data/link/Request.h"

#include "engine/scene/World.h"
#include "game/core/log/ILogger.h"
#include "game/core/log/Secrets.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/IDevelopmentData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/link/Manager.h"
#include "game/interfaces/data/link/Response.h"
#include "game/interfaces/social/IMailRuData.h"
#include "game/interfaces/social/IPlatform.h"
#include "game/interfaces/social/ISocialService.h"
#include "game/interfaces/social/ISocialSettings.h"
#include "game/interfaces/social/ISteamData.h"
#include "game/interfaces/social/TypeExternalPlatform.h"

using namespace engine;
using KV::GameData;

namespace Http
{
Routine Request::Call(Ref<Request> request, WWWResultCallback success, WWWResultCallback fail)
{
    double start = Time().RealTime();
    request->Send();
    // Send leaves m_call empty when there is no key. Waiting a frame even then keeps the callbacks
    // out of the frame in which the request was sent.
    if (request->m_call)
        co_await Until(*request->m_call);
    else
        co_await NextFrame();
    request->Report(Time().RealTime() - start, success, fail);
}

// Needs a finished call, as Response reads its status and body at once. The result is kept because
// building it has effects: it can apply profile changes and replace the session token, which must
// not happen twice for one answer.
const Ref<Response>& Request::GetResponse()
{
    if (!m_response)
        m_response = m_call ? New<Response>(*m_call, m_signature, *m_log, *m_profile)
                            : Response::Failed("the settings hold no key to sign with");
    return m_response;
}

WebFields Request::CommonFields() const
{
    Manager& manager = Manager::Instance();
    OrderedMap<std::string, std::string> fields;   // setting a name again replaces its value in place
    auto addIf = [&](bool isThere, const std::string& name, const std::string& value) {
        if (isThere)
            fields.Set(name, value);
    };
    fields.Set("application", GameData::GetBundleId());
    fields.Set("version", m_developmentData->Version());
    fields.Set("device", m_profile->AppGUID());
    fields.Set("nickName", m_profile->PlayerName());
    if (m_platform && m_platform->TypePlatform() == KV::TypeExternalPlatform::Android)
        addIf(m_platform->IsLoggedIn(), "googlePlus", m_platform->UserId());
    if (m_mailRuData)
    {
        fields.Set("mailruGCId", m_mailRuData->UserID());
        fields.Set("mailruGCOTP", m_mailRuData->Token());
    }
    if (m_steamData)
        fields.Set("steamId", m_steamData->UserID());
    // These may replace fields set above, while the platform, market, token and request number set
    // below win over them.
    for (const auto& [name, value] : m_socialSettings->GetSocialService().GetAuthParams())
        fields.Set(name, value);
    fields.Set("platform", m_developmentData->Platform());
    addIf(!m_developmentData->Market().empty(), "market", m_developmentData->Market());
    addIf(!manager.sessionToken.empty(), "token", manager.sessionToken);
    fields.Set("requestNum", std::to_string(manager.NextRequestNum()));
    WebFields all;
    for (const auto& [name, value] : fields)
        all.emplace_back(name, value);
    return all;
}

void Request::Send()
{
    std::string key = GameData::AuthenticationKey();
    // Nothing can be signed without a key, so no call is made, and GetResponse gives a failed
    // response instead.
    if (key.empty())
        return m_log->Warning("GameData.instance.AuthenticationKey == null");

    for (auto& field : CommonFields())
        Form.push_back(std::move(field));
    // Encoded once, so that the signed text and the sent text are the same bytes. A field added to
    // Form after this line would be neither signed nor sent.
    std::string body = EncodeForm(Form);
    // Kept in a member, because the server's answer is checked against it as well. It has to be
    // computed before the body is moved into the call.
    m_signature = Manager::ComputeHash(key + body);
    Headers.emplace_back(Manager::signatureHeader, m_signature);
    // Comes after the signature header has been added, so that the log shows the headers as they
    // are sent.
    LogForm();

    m_call = engine::Send({.Method = "POST", .Url = Url, .Headers = Headers, .Body = std::move(body)});
}

void Request::LogForm() const
{
    if (!m_log->IsLogEnabled())
        return;
    std::string line = "Request URL: " + Url + ":\nHeaders: ";
    for (const auto& [name, value] : Headers)
        line += name + ": " + value + "\n";
    for (const auto& [name, value] : Form)
        line += name + "=" + KV::Secrets::Shown(name, value) + "\n";
    m_log->Log(line);
}

void Request::Report(double seconds, const WWWResultCallback& success, const WWWResultCallback& fail)
{
    m_log->Log("WWW wait done for {0}, completed for {1} seconds", Url, float(seconds));
    Response& response = *GetResponse();
    // HaveErrors stays set unless Response::TakeSuccess clears it, so a lost, unreadable or
    // refused answer goes to fail.
    const WWWResultCallback& callback = response.HaveErrors ? fail : success;
    if (callback)
        return callback(response);
    // Without a matching callback the failure would go unnoticed, so it is logged here.
    if (response.HaveErrors)
        m_log->Error("Request for {0} failed! Error: {1}", Url, response.error);
    m_log->Warning("No callback called for {0}", Url);
}
}
