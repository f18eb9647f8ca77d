/*
 * Checks an answer from the server step by step and applies what it says about the player. The
 * constructor does the work: the answer must have arrived, carry the right signature, be a JSON
 * object with short lists and hold a numeric status. Status 0 then leads to TakeRefusal and
 * another number to TakeSuccess, which updates the profile, the session token and the game's time.
 * A failed step sets error and ServerError and ends the work, leaving HaveErrors as it was.
 * Callers read the parsed content through Data.
 */
#include "game/interfaces/data/link/Response.h"

#include "engine/scene/World.h"
#include "game/core/log/ILogger.h"
#include "game/core/log/Secrets.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/link/Manager.h"

using namespace engine;
using KV::GameData;

namespace Http
{
namespace
{
/// What a log line shows of a wrong answer, which may be long.
std::string BeginningOf(const std::string& text)
{
    constexpr size_t most = 4000;
    // Cut before masking, so the work stays small however long the answer is.
    return KV::Secrets::Hidden(text.substr(0, most));
}

/// Most entries get a card or a line on the screen, and thousands of those would hold up the game.
bool HasShortLists(const Json& json)
{
    // The limit holds at each depth, since the check calls itself for list entries and for
    // members' values. A list of 1000 entries passes and one of 1001 doesn't.
    constexpr size_t mostEntries = 1000;   // the server sends at most 300
    return json.Count() <= mostEntries && std::ranges::all_of(json.Items(), HasShortLists) &&
        std::ranges::all_of(json.Members(), [](const Json::Member& member) { return HasShortLists(member.second); });
}
}

// A negative status from the call becomes 0. The HTTP status doesn't decide anything here: a
// signed answer with an error status is still read.
Response::Response(const WebCall& call, const std::string& requestSignature, KV::ILogger& log, KV::IProfile& profile)
    : HttpStatusCode(std::max(call.Status(), 0)),
      HttpStatusMessage(call.Reason()),
      Headers(call.AnswerHeaders().value_or(WebHeaders())),
      text(call.Body())
{
    // The order matters, as || stops at the first failure: the text is parsed only once its
    // signature fits, and the status is read only once Prefs is set.
    if (!HasArrived(call, log) || !HasRightSignature(requestSignature, log) || !Parse(log) || !ReadStatus(log))
        return;
    if (status == 0)
        TakeRefusal(log);
    else
        TakeSuccess(profile, log);
}

Ref<Response> Response::Failed(std::string why)
{
    Ref<Response> response = New<Response>();
    response->error = std::move(why);
    response->ServerError = Error::INTERNAL_SERVER_ERROR;
    return response;
}

const Json& Response::Data() const
{
    // Static, so that the returned reference stays valid. Callers can look up fields even when
    // nothing was parsed, and find none.
    static const Json none;
    return Prefs ? Prefs->Data() : none;
}

// Returns false so that a check can fail in one statement.
bool Response::Fail(std::string why, KV::ILogger& log)
{
    error = std::move(why);
    ServerError = Error::INTERNAL_SERVER_ERROR;
    log.Warning(error);
    return false;
}

bool Response::HasArrived(const WebCall& call, KV::ILogger& log)
{
    if (call.TransportError().empty())
        return true;
    error = call.TransportError();
    // Sets a call without an answer apart from a wrong answer; EndReports stops sending its other
    // reports when it sees this.
    IsLost = true;
    ServerError = Error::INTERNAL_SERVER_ERROR;
    log.Warning("Request error: " + error);
    return false;
}

bool Response::HasRightSignature(const std::string& requestSignature, KV::ILogger& log)
{
    auto header = Headers.find(Manager::signatureHeader);
    if (header == Headers.end())
        return Fail("Request doesn't contain header '" + std::string(Manager::signatureHeader) + "'", log);

    // The request's signature is part of the hash, so an answer fits only the request it was made
    // for. The order of key, signature and text must be the same as on the server.
    std::string expected = Manager::ComputeHash(GameData::AuthenticationKey() + requestSignature + text);
    if (header->second == expected)
        return true;
    Fail("Wrong check answer signature. May be HACK!", log);
    if (log.IsLogEnabled())
    {
        log.Log("Signatures: in='" + header->second + "', computed='" + expected + "'");
        log.Log("Response body: " + BeginningOf(text));
    }
    return false;
}

bool Response::Parse(KV::ILogger& log)
{
    std::string reason;
    std::optional<Json> json = Json::Parse(text, &reason);
    if (!json)
        return Fail("JSON parse error: " + reason + ", text: " + BeginningOf(text), log);
    if (!json->IsObject())
        return Fail("JSON parse result is NULL, text: " + BeginningOf(text), log);
    if (!HasShortLists(*json))
        return Fail("a list in the answer is too long, text: " + BeginningOf(text), log);
    // Set only after the checks above, so Prefs stands for a signed JSON object. EndReports relies
    // on this and drops a report only if Prefs is there.
    Prefs = New<KV::JsonPrefs>(std::move(*json));
    return true;
}

bool Response::ReadStatus(KV::ILogger& log)
{
    const Json* field = Data().Find("status");
    if (!field)
        return Fail("JSON result doesn't contain key 'status'", log);
    // A status that isn't a number counts as a server error, not as 0, which would mean a refusal.
    std::optional<int64_t> number = KV::Convert<int64_t>(*field);
    if (number)
        status = *number;
    else
    {
        ServerError = Error::INTERNAL_SERVER_ERROR;
        log.Error("Can't convert 'status' value to int64 value, error: it is " + BeginningOf(field->Write()));
    }
    return number.has_value();
}

/// Handles an answer in which the server refused the request.
void Response::TakeRefusal(KV::ILogger& log)
{
    error = "JSON result 'status' equals to 0";
    if (const Json* code = Data().Find("error"))
    {
        // A code that can't be converted becomes 0. Without an error field, ServerError keeps its
        // value.
        ServerError = Error(KV::Convert<int>(*code).value_or(0));
        error += ", error: " + std::to_string(int(ServerError)) + " (" + NameOf(ServerError) + ")";
    }
    // Maintenance ends the handling here, ahead of the warning and the ban check; an unknown token
    // goes on to both.
    if (ServerError == Error::INTERNAL_SERVERMAINTENANCE)
        return GameData::CriticalError("UI_MB_MaintenanceMsg");
    if (ServerError == Error::PLAYER_UNKNOWN_TOKEN)
        GameData::CriticalError("UI_MB_SignedOut");
    log.Warning(error);
    if (Data().Find("banned"))
        GameData::QuitGame();
}

void Response::TakeSuccess(KV::IProfile& profile, KV::ILogger& log)
{
    if (log.IsLogEnabled())
        log.Log("Response body: " + KV::Secrets::Hidden(text));
    // The one place in this file that clears the flag, which makes Request::Report choose the
    // success callback.
    HaveErrors = false;
    // The field is looked up first, so an answer without it leaves the stored id alone. The token
    // below is treated the same way.
    if (Data().Find("device"))
        profile.SetAppGUID(KV::ExtractOrDefault(Data(), "device", ""));
    if (Data().Find("token"))
        Manager::Instance().sessionToken = KV::ExtractOrDefault(Data(), "token", "");
    if (const Json* changes = Data().Find("profileChanges"))
    {
        if (changes->IsObject())
            World::Guard("the profile's changes can't be applied", nullptr,
                [&] { profile.ApplyProfileChanges(*changes); });   // the caller still gets its answer
        else
            log.Warning("Can't read profile changes from server answer");
    }
    // A leap of the server's time ends the day, and much else.
    if (GameData::FollowServerTime(KV::ExtractOrDefault(Data(), "time", int64_t(0))))
        profile.SaveToServer({});
    // An answer without the field reports 0.
    profile.HearOfClanNews(KV::ExtractOrDefault(Data(), "clanNews", 0));
}
}
