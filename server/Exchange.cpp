/*
 * Finds who a request acts for, reads its fields strictly and completes its answer. The first call
 * of Player finds the session, by token or by the browser's cookies, and loads the player; later
 * calls return the same one. LoadPlayer notes the balances, and Finish compares them with the
 * final ones, so that a payment above the agreed price is refused before anything is saved. Failed
 * checks throw a Refusal, which the caller has to turn into an answer and a rollback.
 */
#include "server/Exchange.h"

#include <charconv>

#include "engine/base/text/Secret.h"
#include "server/Refusal.h"
#include "server/battles/Battle.h"
#include "server/clans/ClanNews.h"
#include "server/players/GameDay.h"
#include "server/players/Logins.h"
#include "server/players/Players.h"
#include "server/players/Refit.h"

using namespace engine;

namespace server
{

server::Session& Exchange::Session()
{
    Player();
    return *m_session;
}

server::Player& Exchange::Player()
{
    if (m_player)
        return *m_player;

    m_session = Browser ? FindPageSession() : server::Session::Find(Books, Fields["token"]);
    Require(m_session.has_value(), Http::Error::PLAYER_UNKNOWN_TOKEN);
    // Comes before loading, since it may move the session to another player.
    if (!Browser)
        FollowSocial();
    LoadPlayer();
    return *m_player;
}

/// A form acts only for the player to whom it was shown.
std::optional<server::Session> Exchange::FindPageSession() const
{
    if (!Fields.Has("player"))
        return std::nullopt;
    const int player = Whole("player");
    // Only a sent form needs the key; merely viewing a page needs just a session of that player.
    const bool isForeign = IsPost && !SameSecret(Fields["form"], Browser->FormKey(player));
    return isForeign ? std::nullopt : Browser->Find(player);
}

void Exchange::FollowSocial()
{
    std::optional<int> social = Logins::FindSocial(Books, Fields);
    if (social && *social != m_session->Player())
        m_session->MoveTo(Books, *social);
    if (Books.SocialIds && Logins::IsOwner(Books, Fields, m_session->Player()))
        Logins::LinkSocial(Books, Fields, m_session->Player());
}

server::Player& Exchange::PlayerOfShownDay()
{
    // Works only before the player is loaded, because LoadPlayer reads the flag and later calls of
    // Player skip it.
    m_renewsDay = false;
    return Player();
}

void Exchange::LoadPlayer()
{
    m_player = Players::Load(Books, m_session->Player());
    Refit(Books, *m_player);
    // A battle counts for the tasks that the player saw in it, so his day lasts until its end.
    if (m_renewsDay && GameDay::IsOver(Books, *m_player) && !Battle::IsOn(Books, *m_player))
        GameDay::Renew(Books, *m_player);
    m_player->EndWhatIsOver(Books.Now);
    // Noted after the refit, the new day and the expiries, so that Finish doesn't take their
    // effects for payments of this request.
    for (KV::CurrencyType currency : Player::Currencies)
        m_balances[currency] = m_player->Balance(currency);
}

void Exchange::Enter(server::Session session)
{
    m_session = std::move(session);
    LoadPlayer();
}

void Exchange::SwitchTo(int player)
{
    Session().MoveTo(Books, player);
    LoadPlayer();
}

int Exchange::Whole(const char* field) const
{
    int64_t value = LongWhole(field);
    // Refuses what an int can't hold: 4294967296 would be cut to 0, which differs from the value
    // read.
    Require(value == int(value));
    return int(value);
}

int64_t Exchange::LongWhole(const char* field) const
{
    const std::string& text = Fields[field];
    int64_t value = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    // The whole text must be a number: "", "12a", " 5" and "+5" are refused. "-5" is accepted, so
    // callers check the sign themselves.
    Require(error == std::errc() && end == text.data() + text.size());
    return value;
}

const std::string& Exchange::Text(const char* field) const
{
    Require(Fields.Has(field));
    return Fields[field];
}

const std::string& Exchange::Text(const char* field, size_t mostBytes) const
{
    Require(Text(field).size() <= mostBytes);
    return Fields[field];
}

Json Exchange::Document(const char* field, size_t mostBytes) const
{
    std::optional<Json> document = Json::Parse(Text(field, mostBytes));
    Require(document.has_value());
    return std::move(*document);
}

std::optional<int64_t> Exchange::Agreed(KV::CurrencyType currency) const
{
    if (!Fields.Has("prices"))
        return std::nullopt;
    int64_t sum = 0;
    const Json prices = Document("prices");
    for (const Json& price : prices.Items())
        if (const Amount amount = Amount::InTexts(price); amount.Currency == currency)
            sum += std::clamp<int64_t>(amount.Value, 0, std::numeric_limits<int>::max());
    return sum;
}

void Exchange::RequireAgreed(const Amount& price) const
{
    const std::optional<int64_t> agreed = price.Value > 0 ? Agreed(price.Currency) : std::nullopt;
    if (!agreed || price.Value <= *agreed)
        return;
    // Reads m_session, so the player must have been loaded before a price can be refused.
    throw Refusal{.Details = Json::Object({{"needsNewStart", !m_session->KnowsPrices(Books)}}),
        .Why = "was shown " + std::to_string(*agreed) + " " + NameOf(price.Currency) + ", not " +
            std::to_string(price.Value)};
}

void Exchange::Finish()
{
    // Work calls this after each handler, so a handler's own earlier call makes that second one do
    // nothing.
    if (std::exchange(m_isFinished, true))
        return;
    Answer.Set("status", 1);
    if (!m_player)
        return;
    // A balance of 500 that is now 380 is a payment of 120. Gains are negative here and pass.
    for (const auto& [currency, before] : m_balances)
        RequireAgreed({currency, before - m_player->Balance(currency)});
    if (m_player->IsEdited())
        Players::Save(Books, *m_player);
    Answer.Set("clanNews", ClanNews::Latest(Books, m_player->Id()));
    Json changes = m_player->Changes();
    if (m_sendsChanges && changes.Count() > 0)
        Answer.Set("profileChanges", std::move(changes));
}

void Exchange::Repeat(const std::string& answer)
{
    Answer = Json::Parse(answer).value();
    for (const auto& [key, value] : Answer["profileChanges"].Members())
    {
        const Json* present = Player().Record().Find(key);
        // If the stored answer set a value to 50 and the record now holds 70, 70 is sent. The
        // stored value serves only when the record no longer has the key.
        Player().SendAs(key.c_str(), present ? *present : value);
    }
    Answer.Remove("profileChanges");
}

}
