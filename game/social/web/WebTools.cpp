/*
 * Carries calls between a browser build and its page. Outward, Call passes a function name and
 * Json arguments, and does nothing where no page is bound. Inward, Receive finds a scene object by
 * name and runs an operation of one of its components. Where an answer is expected, CallbackFor
 * puts a handler into CallbackPool and returns the id that the page needs to answer.
 */
#include "game/social/web/WebTools.h"

#include "engine/base/App.h"
#include "engine/resources/Fields.h"
#include "engine/scene/inject/Services.h"
#include "game/core/log/Secrets.h"
#include "game/interfaces/ui/ILocalization.h"
#include "game/interfaces/ui/SystemLanguage.h"
#include "game/social/hub/CallbackPool.h"
#include "game/social/hub/NetworkAnswers.h"
#include "game/social/web/IWebPage.h"

using namespace engine;

namespace KV::WebTools
{
static Ref<IWebPage> HostPage() { return Services::Project().Find<IWebPage>(); }

bool HasPage() { return bool(HostPage()); }

void Call(const std::string& function, const std::vector<Json>& arguments)
{
    if (Ref<IWebPage> page = HostPage())
        page->Call(function, arguments);
}

int64_t CallbackFor(PageAnswer handler, CallbackType type)
{
    Ref<Callback> callback = CallbackPool::instance().GetCallback(type);
    callback->action = [handler](const Json& result, Callback&) {
        // Handlers take text: a Json text is passed as its content, without quotes, and other
        // values, such as objects, as written Json.
        handler(result.IsText() ? result.Text() : result.Write());
    };
    return callback->Id();
}

void Receive(const std::string& object, const std::string& operation, const std::string& text)
{
    // The first component that has the operation gets the text, and the others are not asked.
    if (Ref<SceneObject> receiver = FindObject(object))
        for (const Ref<Component>& part : receiver->GetAll<Component>())
            if (Operation run = FieldList::FindOperation(*part, operation))
                return run({text});
    Log::Error(Format("the page calls {0}.{1}, which does not exist", object, operation));
}

void LogToConsole(const char* function, const std::string& text)
{
    if (!App::IsDevelopment())
        return;
    const std::string shown = Secrets::Hidden(text);
    Call(function, {shown});
    Log::Info(shown);
}

void Init(const ILocalization& localization) { Call("SetLanguage", {NameOf(localization.CurrentLanguage())}); }

SocialPlatform GetPlatform() { return HasPage() ? HostPage()->Platform() : SocialPlatform::Undefined; }

std::string GetUrlVars() { return HasPage() ? HostPage()->Address() : ""; }

// The parameters are taken by value because the routine goes on after the call returns, when
// references to the caller's texts could dangle. Without a page it ends and onload is not called.
Routine Jsonp(std::string url, Json data, PageAnswer onload, std::string callbackName)
{
    co_await NextFrame();
    if (!HasPage())
        co_return;
    Reply<std::string> reply;
    Call("Jsonp", {url, data, callbackName, CallbackFor(reply.Receiver())});
    co_await Until(reply);
    onload(*reply);
}

void HideHost() { Call("HideHost"); }
void ShowHost() { Call("ShowHost"); }
void ReloadPage() { Call("ReloadPage"); }

void OpenURL(const std::string& url)
{
    // Addresses with another scheme, or with none, are dropped without a message.
    if (url.starts_with("http://") || url.starts_with("https://"))
        Call("OpenURL", {url});
}
}
