/*
 * Plays VK on two sides that share one script and one call record: CallStatic() takes the calls
 * meant for the Java plugin, and a local HTTP listener takes the web API requests. Login state set
 * on the plugin side does not affect the web answers.
 */
#pragma once

#include "game/social/vk/IJavaBridge.h"
#include "game/social/vk/VkListeners.h"
#include "server/http/Form.h"
#include "server/http/HttpListener.h"
#include "tests/fakes/social/NetworkScript.h"

/// VK's Android plugin, and its web API on a port of this machine.
class FakeVk final : public NetworkScript, public virtual KV::IJavaBridge
{
public:
    FakeVk()
    {
        // The longer start wins. The space after 7002 ends the value, so user_ids=70021 gets the
        // general users.get answer.
        answers = {{"users.get", R"({"response":[{"id":7001,"first_name":"Vera","last_name":"K","photo_50":"p"}]})"},
            {"users.get user_ids=7002 ", R"({"response":[{"id":7002}]})"},
            {"friends.getAppUsers", R"({"response":[7002]})"}};
        m_api.Start([this](server::HttpRequest request, server::HttpListener::Reply reply) {
            // Turns the path /method/users.get into users.get, the form used by the keys in
            // answers.
            const std::string method = engine::Replaced(request.Path, "/method/", "");
            reply({.Body = Record(method, server::Form(request.Body).Fields())});
        });
    }

    engine::Ref<KV::Vkontakte::VKShareDialogListener> shareListener;   // of the last share dialog

    std::string ApiUrl() const { return "http://127.0.0.1:" + std::to_string(m_api.Port()); }

    engine::Value CallStatic(const std::string&, const std::string& method, const engine::ValueList& arguments) override
    {
        // These three queries return before Record(), so they never show up in LastCall() or
        // CountCalls().
        if (method == "isInitialized")
            return true;
        if (method == "isLoggedIn")
            return isLoggedIn;
        if (method == "getAccessToken")
            return engine::ValueMap{{"accessToken", "vk-secret"}};
        Record(method + " " + engine::Value(arguments).Text());
        if (method == "logout")
            isLoggedIn = false;
        if (method == "ShowShareDialog")
            shareListener = arguments.back().As<KV::Vkontakte::VKShareDialogListener>();
        if (method == "login")
            AnswerLogin(*arguments.at(0).As<KV::Vkontakte::VKListener>());
        return {};
    }

private:
    void AnswerLogin(const KV::Vkontakte::VKListener& listener)
    {
        isLoggedIn = grantsLogin;
        // Calls the listener from another thread, yet join() finishes it before CallStatic()
        // returns. That keeps the captured references valid, but a listener that waits for the
        // calling thread would hang.
        std::thread([&] { grantsLogin ? listener.onReceiveNewToken({}) : listener.onAccessDenied({}); }).join();
    }

    // Port 0 lets the system pick a free one, which ApiUrl() reports.
    server::HttpListener m_api{"127.0.0.1", 0, {}};
};
