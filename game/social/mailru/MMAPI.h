#pragma once

#include "game/social/web/WebTools.h"

/// The functions of the Mail.Ru portal's page. Where one takes an object and a method, the page answers by calling that
/// operation of that object.
namespace KV::SocialNetworks::MMAPI
{
using Text = const std::string&;

inline void HostHide() { WebTools::Call("MM.HostHide"); }
inline void HostShow() { WebTools::Call("MM.HostShow"); }
inline void Invite(Text json) { WebTools::Call("MM.Invite", {json}); }
inline void Payment(Text json) { WebTools::Call("MM.Payment", {json}); }
inline void NewLevel(int level) { WebTools::Call("MM.NewLevel", {level}); }
inline void AchievementReport(Text name, Text text) { WebTools::Call("MM.AchievementReport", {name, text}); }
inline void GetAppParams(Text object, Text method) { WebTools::Call("MM.GetAppParams", {object, method}); }
inline void GetProfileInfo(Text object, Text method) { WebTools::Call("MM.GetProfileInfo", {object, method}); }
inline void Log(Text text) { WebTools::LogToConsole("MM.Log", text); }

inline void InstallEventListener(Text object, Text method, Text event)
{
    WebTools::Call("MM.InstallEventListener", {object, method, event});
}

/// A request to the portal, answered through the callback pool. One that opens a dialog answers with each "status".
inline void Api(Text request, Text json, int64_t callbackId) { WebTools::Call("MM.Api", {request, json, callbackId}); }
}
