#pragma once

#include "engine/base/text/Json.h"
#include "engine/scene/Routine.h"
#include "game/interfaces/social/SocialPlatform.h"
#include "game/social/hub/Callback.h"

namespace KV
{
class ILocalization;
}

/// The game's side of the hosting web page. Without a page nothing happens and no handler is called.
namespace KV::WebTools
{
using PageAnswer = std::function<void(std::string text)>;

bool HasPage();
void Call(const std::string& function, const std::vector<engine::Json>& arguments = {});
/// Returns the number of a callback of the pool that passes the page's answer to the handler.
int64_t CallbackFor(PageAnswer handler, CallbackType type = CallbackType::DISPOSABLE);
/// Runs an operation that a component of the named object lists in its Fields. This is how the page calls the game.
void Receive(const std::string& object, const std::string& operation, const std::string& text);
/// In development builds, writes to the page's console, through the given function, and to the log. Hides secrets.
void LogToConsole(const char* function, const std::string& text);

/// Tells the page the player's language.
void Init(const ILocalization& localization);
SocialPlatform GetPlatform();
/// Returns the page's address with its query.
std::string GetUrlVars();
engine::Routine Jsonp(std::string url, engine::Json data, PageAnswer onload, std::string callbackName);
void HideHost();
void ShowHost();
void OpenURL(const std::string& url);
void ReloadPage();
}
