#pragma once

#include "server/Books.h"
#include "server/http/Form.h"
#include "server/pages/Browser.h"
#include "server/players/Player.h"
#include "server/players/Session.h"

namespace server
{

/// One request of a client and the answer to it.
class Exchange
{
public:
    Exchange(server::Books& books, const Form& form) : Books(books), Fields(form) {}

    server::Books& Books;
    const Form& Fields;
    std::string Rest;   // the rest of the path after a prefix route
    std::optional<server::Browser> Browser;   // of web pages
    bool IsPost = false;   // of web pages: a form was sent
    std::string Host;   // of the client; empty for this machine
    std::optional<std::string> PasswordHash;   // the one that an earlier run asked for with HashNeeded
    engine::Json Answer = engine::Json::Object();   // Finish adds "status" and "profileChanges"

    /// Returns the requesting player. The request is refused without a session.
    server::Player& Player();
    /// Like Player, but without starting a new game day, so that the old day's rewards can be collected. The caller
    /// then calls GameDay::Renew, or leaves it to the next request.
    server::Player& PlayerOfShownDay();
    server::Session& Session();
    bool HasPlayer() const { return m_player.has_value(); }
    int PlayerId() const { return m_player ? m_player->Id() : 0; }

    /// Attaches a session to a client that has none yet.
    void Enter(server::Session session);
    /// Switches the session to another player.
    void SwitchTo(int player);

    /// Read required fields. The request is refused when one is missing or malformed.
    int Whole(const char* field) const;
    int64_t LongWhole(const char* field) const;
    const std::string& Text(const char* field) const;
    const std::string& Text(const char* field, size_t mostBytes) const;
    engine::Json Document(const char* field, size_t mostBytes = 64 << 10) const;
    /// The most that the player has agreed to pay of this currency. None when the request doesn't say.
    std::optional<int64_t> Agreed(KV::CurrencyType currency) const;
    /// Refuses to take more than the pressed button said, such as the price of a sale that has ended or of an upgrade
    /// whose level another device has raised. The player's own payments are checked by Finish.
    void RequireAgreed(const Amount& price) const;

    /// Saves the player's changes and completes the answer. It runs after each request; handlers that store their
    /// answer call it earlier.
    void Finish();
    /// Answers a repeated report with the stored answer of the first, and pays nothing. What that answer changed in the
    /// client's profile is sent with its present value.
    void Repeat(const std::string& answer);
    /// Omits "profileChanges", for requests during a battle, when the client must not rebuild its vehicles.
    void KeepChangesBack() { m_sendsChanges = false; }

private:
    std::optional<server::Session> FindPageSession() const;
    /// The session moves to the player of the request's social accounts. New ones are linked to its player.
    void FollowSocial();
    void LoadPlayer();

    std::optional<server::Session> m_session;
    std::optional<server::Player> m_player;
    std::map<KV::CurrencyType, int64_t> m_balances;   // before the request's own changes
    bool m_renewsDay = true;
    bool m_sendsChanges = true;
    bool m_isFinished = false;
};

}
