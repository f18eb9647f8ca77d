/*
 * Imitates a push library. Setup calls are logged in order in calls, tags and the user id are kept
 * for inspection, and registration and tag queries answer through CallAfter.
 */
#pragma once

#include "engine/resources/Fields.h"
#include "game/chat/push/IPushService.h"

/// A push library that answers a frame later: with the template's token, or without one with an error.
class FakePushService final : public engine::Component, public virtual KV::IPushService
{
public:
    void SetApplicationCode(const std::string& code) override { calls.push_back("code " + code); }
    void SetSenderId(const std::string& id) override { calls.push_back("sender " + id); }
    void SetCallbacks(Callbacks given) override { callbacks = std::move(given); }
    void Register() override
    {
        calls.push_back("register");
        // Token and callbacks are read when the delayed call runs, not when Register() is called,
        // so the callbacks must be set by then.
        CallAfter(0, [this] { m_token.empty() ? callbacks.failed("refused") : callbacks.registered(m_token); });
    }
    void Unregister() override { calls.push_back("unregister"); }
    void GetTags(std::function<void(const engine::Json&, const std::string&)> callback) override
    {
        // Passes the tags as they are at that later moment, including ones set after the request.
        CallAfter(0, [this, callback] { callback(tags, ""); });
    }
    void SetStringTag(const std::string& name, const std::string& value) override { tags.Set(name, value); }
    void SetIntTag(const std::string& name, int value) override { tags.Set(name, value); }
    void SetUserId(const std::string& id) override { userId = id; }

    // Lets a template fill the private token; with none given it stays empty and registration
    // fails.
    void Fields(engine::FieldList& fields) override { fields("token", m_token); }

    std::vector<std::string> calls;
    Callbacks callbacks;
    engine::Json tags = engine::Json::Object();
    std::string userId;

private:
    std::string m_token;
};
