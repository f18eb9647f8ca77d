/*
 * Carries requests to the network's API through the page and brings the answers back in one of two
 * ways. CallApiMethod names an operation of this object for the page to call, while
 * CallByCallbackAndParams returns a Reply that the callback pool fills.
 */
#include "game/social/ok/OdnoklassnikiWebplayerAPI.h"

#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace KV::SocialNetworks
{
/// The page may deliver a nested object between quotes, without escaping it.
static Json ParsePageAnswer(const std::string& text)
{
    std::optional<Json> answer = Json::Parse(text);
    // Text that fails to parse is tried again without the quotes around braces: {"data":"{"a":1}"}
    // becomes {"data":{"a":1}}.
    if (!answer)
        return ParseAnswer(Replaced(Replaced(text, "\"{", "{"), "}\"", "}"));
    // Here the text was valid but "data" is itself JSON in a string. It is unpacked, so callers
    // can index it like a nested object.
    if (Json* data = answer->Find("data"); data && data->Text().starts_with('{'))
        *data = ParseAnswer(data->Text());
    return *answer;
}

void OdnoklassnikiWebplayerAPI::Fields(FieldList& fields)
{
    SocialNetwork::Fields(fields);
    fields.Operation("APIMethodCallback", this, &OdnoklassnikiWebplayerAPI::APIMethodCallback);
    fields.Operation("JSMethodCallback", this, &OdnoklassnikiWebplayerAPI::JSMethodCallback);
    fields.Operation("GetUrlVarsCallback", this, &OdnoklassnikiWebplayerAPI::GetUrlVarsCallback);
    fields.Operation("PublishCallback", this, &OdnoklassnikiWebplayerAPI::PublishCallback);
}

void OdnoklassnikiWebplayerAPI::CallApiMethod(Parameters parameters, const std::string& callback)
{
    OKAPI::HostApiCall(Json::Object(std::move(parameters)).Write(), Here().Name, callback);
}

Reply<Json> OdnoklassnikiWebplayerAPI::CallByCallbackAndParams(Parameters parameters)
{
    Reply<Json> reply;
    // The callback id alone leads the answer to this reply, so no object name is needed and the
    // method can be static.
    const int64_t callback =
        WebTools::CallbackFor([receive = reply.Receiver()](std::string text) { receive(ParsePageAnswer(text)); });
    WebTools::Call("FAPI.Client.call", {Json::Object(std::move(parameters)).Write(), callback});
    return reply;
}

void OdnoklassnikiWebplayerAPI::JSshowPermissions(const std::vector<std::string>& permissions)
{
    OKAPI::ShowPermissions(Json::List({permissions.begin(), permissions.end()}).Write());
}
}
