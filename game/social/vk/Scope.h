/*
 * Gives the login permissions of VK as string constants, so that a misspelt one fails to compile
 * instead of reaching VK. Each value is its constant's name in lower case.
 */
#pragma once

/// The permissions that a login can ask VK for.
namespace KV::Vkontakte::Scope
{
// Being inline, these constants are one definition shared by the source files that include the
// header.
inline constexpr const char* NOTIFY = "notify";
inline constexpr const char* FRIENDS = "friends";
inline constexpr const char* PHOTOS = "photos";
inline constexpr const char* AUDIO = "audio";
inline constexpr const char* VIDEO = "video";
inline constexpr const char* DOCS = "docs";
inline constexpr const char* NOTES = "notes";
inline constexpr const char* PAGES = "pages";
inline constexpr const char* STATUS = "status";
inline constexpr const char* WALL = "wall";
inline constexpr const char* GROUPS = "groups";
inline constexpr const char* MESSAGES = "messages";
inline constexpr const char* NOTIFICATIONS = "notifications";
inline constexpr const char* STATS = "stats";
inline constexpr const char* ADS = "ads";
inline constexpr const char* OFFLINE = "offline";
inline constexpr const char* NOHTTPS = "nohttps";
inline constexpr const char* DIRECT = "direct";
}
