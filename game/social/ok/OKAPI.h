/*
 * Turns functions of the Odnoklassniki page into C++ calls that pass their arguments on through
 * WebTools. None of them returns a result: an answer comes back as a call of a registered
 * operation, and structured data travels as JSON text. OdnoklassnikiWebplayerAPI offers some of
 * them under other names, and Odnoklassniki calls further ones directly.
 */
#pragma once

#include "game/social/web/WebTools.h"

/// The functions of the Odnoklassniki game page. Where one takes an object and a callback, the page answers by calling
/// that operation of that object.
namespace KV::SocialNetworks::OKAPI
{
using Text = const std::string&;

// The callback must be a name that the object has registered in its Fields, since the page knows
// it only as text.
inline void HostApiCall(Text json, Text object, Text callback)
{
    WebTools::Call("OK.HostApiCall", {json, object, callback});
}
inline void GetAppParams(Text object, Text callback) { WebTools::Call("OK.GetAppParams", {object, callback}); }
inline void GetPageInfo() { WebTools::Call("OK.GetPageInfo"); }
inline void GetUrlVars() { WebTools::Call("OK.GetUrlVars"); }
inline void ScrollToTop() { WebTools::Call("OK.ScrollToTop"); }
inline void SetWindowSize(Text width, Text height) { WebTools::Call("OK.SetWindowSize", {width, height}); }
inline void ShowPermissions(Text json) { WebTools::Call("OK.ShowPermissions", {json}); }
inline void NewLevel(int level) { WebTools::Call("OK.NewLevel", {level}); }
inline void AchievementReport(Text name, Text text) { WebTools::Call("OK.AchievementReport", {name, text}); }
// Takes the token of a photo that has already been uploaded, not the picture itself.
inline void Post(Text text, Text photoToken) { WebTools::Call("OK.Post", {text, photoToken}); }
inline void UpdateSocialActivity(Text json) { WebTools::Call("OK.UpdateSocialActivity", {json}); }
inline void Log(Text text) { WebTools::LogToConsole("OK.Log", text); }

inline void InviteFriend(Text object, Text callback, Text text)
{
    WebTools::Call("OK.InviteFriend", {object, callback, text});
}

inline void ShowInvite(Text text, Text parameters, Text selectedUids)
{
    WebTools::Call("OK.ShowInvite", {text, parameters, selectedUids});
}

inline void ShowNotification(Text text, Text parameters, Text selectedUids)
{
    WebTools::Call("OK.ShowNotification", {text, parameters, selectedUids});
}

// The callback is a plain text here and no object is named. Odnoklassniki passes "true" and reads
// the result in JSMethodCallback.
inline void ShowPayment(
    Text name, Text description, Text code, int price, Text options, Text attributes, Text currency, Text callback)
{
    WebTools::Call("OK.ShowPayment", {name, description, code, price, options, attributes, currency, callback});
}

inline void Publish(Text description, Text message, Text attachment, Text actionLinks)
{
    WebTools::Call("OK.Publish", {description, message, attachment, actionLinks});
}
}
