/*
 * Plays the Facebook SDK from a script. Requests are recorded as text, looked up in the answers
 * inherited from NetworkScript and passed back through a posted callback. Login follows
 * grantsLogin instead of the script, and the access token is put together from the current login
 * state, uid and permissions.
 */
#pragma once

#include "game/social/facebook/IFacebookSdk.h"
#include "tests/fakes/social/NetworkScript.h"

/// An answer with an "error" member arrives as a failure.
class FakeFacebookSdk final : public NetworkScript, public virtual KV::IFacebookSdk
{
public:
    FakeFacebookSdk()
    {
        answers = {{"GET /me?", R"({"first_name":"Vera","last_name":"K"})"},
            {"GET /app/scores", R"({"data":[{"score":5,"user":{"id":"7002"}}]})"}};
    }

    std::vector<std::string> permissions = {"public_profile", "email"};

    std::string AppId() const override { return "55"; }
    void Init(std::function<void()> done) override
    {
        // The flag is set inside the posted call, just before done runs, so IsInitialized() stays
        // false until then.
        Answer([this, done] {
            m_isInitialized = true;
            done();
        });
    }
    bool IsInitialized() const override { return m_isInitialized; }
    void ActivateApp() override { Record("activate"); }

    std::optional<AccessToken> CurrentAccessToken() const override
    {
        return isLoggedIn ? std::optional(AccessToken{uid, permissions}) : std::nullopt;
    }
    void LogInWithReadPermissions(const std::vector<std::string>& wanted, Callback done) override
    {
        Record("login");
        // A refused login also ends an earlier one. The permissions are replaced in either case,
        // but show only while CurrentAccessToken() has a token to give.
        isLoggedIn = grantsLogin;
        permissions = wanted;
        Answer(done, Result{.isCancelled = !grantsLogin});
    }
    void LogInWithPublishPermissions(const std::vector<std::string>& wanted, Callback done) override
    {
        // Adds to the read permissions before the answer is known, so they stay even if the script
        // refuses.
        permissions.insert(permissions.end(), wanted.begin(), wanted.end());
        Respond(done, Record("publish"));
    }
    void LogOut() override { isLoggedIn = false; }

    void Get(const std::string& path, Callback done) override { Respond(done, Record("GET " + path)); }
    void Post(const std::string& path, const engine::WebFields& form, Callback done) override
    {
        Respond(done, Record("POST " + path, form));
    }
    void ShareLink(const std::string& url, const std::string&, Callback done) override
    {
        Respond(done, Record("share " + url));
    }
    void LogPurchase(float amount, const std::string& currency, const engine::WebFields& parameters) override
    {
        Record("purchase " + engine::ToText(amount) + " " + currency, parameters);
    }

private:
    // Failure is told by how the text begins: {"error":"x"} arrives with the error "refused",
    // while a space after the brace or another member in front makes it a success. The text is
    // passed on either way, and an unscripted call succeeds with an empty one.
    static void Respond(const Callback& done, const std::string& text)
    {
        Answer(done, Result{.error = text.starts_with(R"({"error")") ? "refused" : "", .text = text});
    }

    bool m_isInitialized = false;
};
