#pragma once

#include "game/social/web/IWebPage.h"
#include "game/social/web/WebTools.h"
#include "tests/fakes/social/NetworkScript.h"

/// The page of a portal. It answers through the callback whose number ends the call, or else through the object and
/// operation that the call names last. Several answers to one call are separated by line breaks.
class FakeWebPage final : public NetworkScript, public virtual KV::IWebPage
{
public:
    std::string address;
    KV::SocialPlatform platform = KV::SocialPlatform::Undefined;

    std::string Address() const override { return address; }
    KV::SocialPlatform Platform() const override { return platform; }
    void Call(const std::string& function, const std::vector<engine::Json>& arguments) override
    {
        std::string call = function;
        for (const engine::Json& argument : arguments)
            call += " " + (argument.IsText() ? argument.Text() : argument.Write());
        const std::string answer = Record(call);
        if (answer.empty())
            return;
        const engine::Json& last = arguments.back();
        for (const std::string& text : engine::Split(answer, "\n"))
            if (last.IsNumber())
                Send("callbackHandler", engine::Json::Object({{"id", last}, {"object", text}}).Write());
            else
                Send(last.Text(), text, arguments[arguments.size() - 2].Text());
    }
    static void Send(const std::string& operation, const std::string& text, std::string object = "SocialSettings")
    {
        Answer(KV::WebTools::Receive, object, operation, text);
    }
};
