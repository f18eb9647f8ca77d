#pragma once

#include "engine/base/text/Json.h"
#include "engine/net/WebCall.h"

namespace KV
{
/// The Facebook library of a mobile or browser build. It is bound only there, and keeps the access token to itself.
/// Callbacks come on the main thread, never inside the call.
class IFacebookSdk
{
public:
    struct AccessToken
    {
        std::string userId;
        std::vector<std::string> permissions;

        bool Allows(const std::string& permission) const { return std::ranges::count(permissions, permission) > 0; }
    };
    struct Result
    {
        std::string error = "";
        std::string text = "";   // JSON, also with an error
        bool isCancelled = false;
    };
    using Callback = std::function<void(Result)>;

    virtual ~IFacebookSdk() = default;

    virtual std::string AppId() const = 0;
    virtual void Init(std::function<void()> done) = 0;
    virtual bool IsInitialized() const = 0;
    virtual void ActivateApp() = 0;

    /// None while nobody is logged in.
    virtual std::optional<AccessToken> CurrentAccessToken() const = 0;
    bool IsLoggedIn() const { return CurrentAccessToken().has_value(); }
    virtual void LogInWithReadPermissions(const std::vector<std::string>& permissions, Callback done) = 0;
    virtual void LogInWithPublishPermissions(const std::vector<std::string>& permissions, Callback done) = 0;
    virtual void LogOut() = 0;

    // Graph requests; the path may have a query.
    virtual void Get(const std::string& path, Callback done) = 0;
    virtual void Post(const std::string& path, const engine::WebFields& form, Callback done) = 0;
    /// The result's text has the post's "id", where the network tells it.
    virtual void ShareLink(const std::string& url, const std::string& title, Callback done) = 0;
    virtual void LogPurchase(float amount, const std::string& currency, const engine::WebFields& parameters) = 0;
};
}
