#pragma once

#include "engine/base/Clock.h"
#include "engine/net/WebCall.h"

#include <variant>

namespace KV
{
/// The Odnoklassniki library of a mobile build. It is bound only there, and keeps the login between runs. Callbacks
/// come on the main thread, never inside the call.
class IOkSdk
{
public:
    struct Settings
    {
        std::string appId;
        std::string gameGroupId;
        std::string postPicturesUrl;
    };
    struct User
    {
        std::string uid;
        std::string firstName;
        std::string lastName;
        std::vector<std::string> pictures;
    };
    struct Request
    {
        std::string method;
        engine::WebFields parameters = {};
        bool isAnonymous = false;
        bool usesGet = false;
    };
    struct Response
    {
        std::string text;
        std::string error;
    };
    struct TextItem
    {
        std::string text;
    };
    struct PhotoItem
    {
        std::string png;
    };
    struct AppItem
    {
        std::string text;
        std::string imageUrl;
        std::string imageMark;
        std::string imageTitle;
        std::string actionText;
        std::string actionMark;
    };
    using Media = std::variant<TextItem, PhotoItem, AppItem>;
    using Result = std::function<void(bool success)>;
    /// Called when a dialog has its result or is closed, perhaps for both.
    using DialogEnded = std::function<void()>;

    virtual ~IOkSdk() = default;

    virtual Settings AppSettings() const = 0;
    virtual std::string AdvertisingId() const = 0;
    virtual void Init(Result done) = 0;
    virtual bool IsInitialized() const = 0;
    virtual bool IsLoggedIn() const = 0;
    virtual void Auth(Result done) = 0;
    virtual void Logout() = 0;

    virtual engine::WallTime AccessTokenExpiresAt() const = 0;
    virtual bool IsRefreshTokenValid() const = 0;
    virtual void RefreshAccessToken(Result done) = 0;
    virtual void RefreshOAuth(Result done) = 0;

    virtual void GetCurrentUser(std::function<void(User)> done) = 0;
    virtual void Call(const Request& request, std::function<void(Response)> done) = 0;
    virtual void OpenInviteDialog(const std::string& message, DialogEnded ended) = 0;
    virtual void OpenPublishDialog(const std::vector<Media>& media, DialogEnded ended) = 0;
};
}
