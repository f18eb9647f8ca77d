#pragma once

#include "engine/base/text/Json.h"
#include "server/http/Form.h"

/// Speaks to a game server as the game does: signs what it sends, checks what comes back,
/// and remembers its device and its session.
class TestClient
{
public:
    using Fields = std::vector<server::Form::Field>;

    struct Reply
    {
        int Status = 0;   // 0 without an answer
        std::string Body;
        std::string Signature;
        std::string Type;
    };

    TestClient(std::string url, std::string key) : m_url(std::move(url)), m_key(std::move(key)) {}

    void Connect(std::string url) { m_url = std::move(url); }

    std::string Device;
    std::string Token;
    Fields Common;   // sent with every request
    std::string ForwardedFor;   // what a proxy before the server says of the client; none without one

    /// The checked answer. Null when there was none, or one with a wrong signature.
    engine::Json Ask(const std::string& path, Fields fields = {});
    /// Starts a run: loads the options, then the profile, which it returns.
    engine::Json Enter();
    /// The player's record on the server.
    engine::Json Profile();
    /// Returns the battle's id.
    int StartBattle();
    engine::Json EndBattle(int battle, const std::string& report);

    /// These open a web page as the game does, in a browser of its own. They return the page that is shown then.
    std::string OpenPage(const std::string& path);
    std::string SendForm(const std::string& path, const std::string& fields);
    /// What the game gives to the browser.
    std::string PageAddress(const std::string& path);

    Reply Post(const std::string& path, const std::string& body, const std::string& signature) const;
    Reply Get(const std::string& path) const;
    std::string Sign(const std::string& body) const;

private:
    Reply Send(const std::string& path, const std::string* body, const std::string& signature) const;

    std::string m_url;
    std::string m_key;
};
