/*
 * Plays the Odnoklassniki SDK. Login state and results come from public switches, API calls are
 * answered from the script in NetworkScript, and dialogs stay open until the test ends them
 * through endDialog. Callbacks other than those of dialogs are posted, so they run after the call
 * has returned.
 */
#pragma once

#include "game/social/ok/IOkSdk.h"
#include "tests/fakes/social/NetworkScript.h"

class FakeOkSdk final : public NetworkScript, public virtual KV::IOkSdk
{
public:
    FakeOkSdk()
    {
        answers = {{"sdk.getInstallSource", "0"}, {"users.hasAppPermission", "true"},
            {"friends.getAppUsers", R"({"uids":["7002"]})"}};
    }

    // Serves as both the result of Init() and the answer of IsInitialized(), which is therefore
    // true even before Init() is called.
    bool initializes = true;
    engine::WallTime tokenExpiry{4'000'000'000};   // a refresh always fails
    std::vector<Media> published;
    // Belongs to the dialog opened last, of either kind; opening another replaces it.
    DialogEnded endDialog;

    Settings AppSettings() const override { return {"55", "66", "https://pictures.example/"}; }
    std::string AdvertisingId() const override { return "ad"; }
    void Init(Result done) override { Answer(done, initializes); }
    bool IsInitialized() const override { return initializes; }
    bool IsLoggedIn() const override { return isLoggedIn; }
    // The state changes at once and only the callback waits, so IsLoggedIn() is already up to date
    // before done runs.
    void Auth(Result done) override { Answer(done, isLoggedIn = grantsLogin); }
    void Logout() override { isLoggedIn = false; }

    engine::WallTime AccessTokenExpiresAt() const override { return tokenExpiry; }
    bool IsRefreshTokenValid() const override { return true; }
    void RefreshAccessToken(Result done) override
    {
        Record("refresh");
        Answer(done, false);
    }
    void RefreshOAuth(Result done) override { Answer(done, false); }

    // Built from uid, not from answers, and not recorded.
    void GetCurrentUser(std::function<void(User)> done) override { Answer(done, User{uid, "Vera", "K", {"p"}}); }
    void Call(const Request& request, std::function<void(Response)> done) override
    {
        Answer(done, Response{Record(request.method, request.parameters), ""});
    }
    void OpenInviteDialog(const std::string& message, DialogEnded ended) override
    {
        Record("invite " + message);
        endDialog = ended;
    }
    void OpenPublishDialog(const std::vector<Media>& media, DialogEnded ended) override
    {
        published = media;
        endDialog = ended;
    }
};
