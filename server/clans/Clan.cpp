/*
 * Keeps a clan as a JSON state and a list of members, both read from the database. Load() is the
 * gate: it lets the coffers pay for a clan whose time is up or dissolves it, so callers get only
 * clans that go on. Joining and leaving are written to the tables at once and reload the list,
 * while the state, ranks and chosen fees change in memory and need Save(). A contribution does
 * both: its entry is written at once, the coffers wait for Save().
 */
#include "server/clans/Clan.h"

#include "server/Text.h"
#include "server/books/Level.h"
#include "server/books/Time.h"
#include "server/clans/ClanNews.h"
#include "server/clans/Leagues.h"

using namespace engine;
using KV::ClanRank;
using KV::CurrencyType;

namespace server
{

namespace
{

constexpr int64_t GraceAfterUpkeep = 60 * Day;
constexpr int64_t UpkeepPeriod = 15 * Day;   // the first is free
constexpr CurrencyType CofferOrder[]{CurrencyType::Gold, CurrencyType::Silver, CurrencyType::Exp};

/// Who has given how much, fees included.
constexpr const char* ByMember = "SELECT max(time), name, currency, sum(value + fee), max(day) "
                                 "FROM clan_gifts JOIN players ON id = player WHERE clan = ?1 AND time >= ?2 "
                                 "GROUP BY player, currency ORDER BY sum(value + fee) DESC LIMIT ?3";
/// Newest first. A day's fees of all members are one entry without a name, so that they don't crowd out the gifts.
constexpr const char* ByDay = "SELECT time, name, currency, value, day FROM clan_gifts JOIN players ON id = player "
                              "WHERE clan = ?1 AND time >= ?2 AND value > 0 "
                              "UNION ALL SELECT max(time), '', currency, sum(fee), day FROM clan_gifts "
                              "WHERE clan = ?1 AND time >= ?2 AND fee > 0 GROUP BY day, currency "
                              "ORDER BY time DESC LIMIT ?3";

/// "buffs" are named by "buffId", "consumables" by "consumableId".
std::string IdKey(std::string_view list) { return std::string(list.substr(0, list.size() - 1)) + "Id"; }

}

// Gives nothing for an unknown id, and also for a clan that this very call dissolves.
std::optional<Clan> Clan::Load(Books& books, int id)
{
    std::optional<Clan> clan;
    {
        Rows row = books.Store.Query("SELECT state FROM clans WHERE id = ?", id);
        if (!row.Next())
            return std::nullopt;
        // A state that can't be parsed makes value() throw.
        clan = Clan(books, id, Json::Parse(row.Text(0)).value());
    }
    // Must come before the payment and the end: Save() writes nothing for a clan without members,
    // and End() tells those in the list.
    clan->LoadMembers();
    // The coffers don't pay when the upkeep runs out but only when the grace time is over too.
    // ProlongUpkeep() then counts from now, so the clan has 15 paid days and 60 days of grace
    // again.
    if (clan->EndsAt() <= books.Now && clan->TryPay({clan->TotalUpkeep(false)}))
    {
        clan->ProlongUpkeep(false);
        clan->Save();
    }
    if (clan->EndsAt() > books.Now)
        return clan;
    clan->End();
    return std::nullopt;
}

// Goes through Load(), so merely asking for a player's clan can charge its coffers or dissolve it.
std::optional<Clan> Clan::Of(Books& books, int player)
{
    int id = 0;
    {
        Rows row = books.Store.Query("SELECT clan FROM clan_members WHERE player = ?", player);
        if (!row.Next())
            return std::nullopt;
        id = row.Int(0);
    }
    return Load(books, id);
}

Clan Clan::Create(
    Books& books, const Player& founder, const std::string& name, const std::string& slogan, const std::string& image)
{
    const std::vector<Json>& bonuses = books.Content.Rules["clanBonuses"].Items();
    // With no bonuses in the rules, "enabledBuff" is -1.
    Json state = Json::Object({
        {"name", name},
        {"slogan", slogan},
        {"image", image},
        {"level", 1},
        {"league", Leagues::Lowest},
        {"commonFee", 0},
        {"maintenanceEnds", books.Now + UpkeepPeriod},
        {"premiumEnds", 0},
        {"enabledBuff", bonuses.empty() ? -1 : bonuses.front().Int()},
        {"buffSwitchFrom", 0},
    });
    books.Store.Run("INSERT INTO clans (name_key, state) VALUES (?, ?)", NameKey(name), state.Write());
    // The id is that of the row inserted above, so no other insert may come between.
    Clan clan(books, int(books.Store.LastId()), std::move(state));
    Leagues::Enter(books, clan.Id());
    // Level 0 is still an entry, so LevelOf() finds these bonuses, unlike ones that were never
    // added.
    for (const Json& bonus : bonuses)
        clan.SetLevelOf("buffs", bonus.Int(), 0);
    clan.Add(founder.Id(), ClanRank::Commander);
    // The inserted state had no "buffs" yet, so it is written again. This has to follow Add(),
    // since Save() skips a clan without members.
    clan.Save();
    return clan;
}

bool Clan::IsTaken(Books& books, const std::string& name)
{
    // Compares the same NameKey() that Create() stores, not the name as typed.
    return books.Store.Query("SELECT 1 FROM clans WHERE name_key = ?", NameKey(name)).Next();
}

void Clan::EndAbandoned(Books& books)
{
    constexpr int mostAtOnce = 20;
    std::vector<int> abandoned;
    // Only a preselection by the end of the upkeep. Load() decides with EndsAt(), which also
    // allows for a pause of the server. States that aren't valid JSON are left out, as Load()
    // would throw on them.
    for (Rows rows = books.Store.Query(
             "SELECT id FROM clans WHERE json_valid(state) AND state ->> 'maintenanceEnds' <= ? LIMIT ?",
             books.Now - GraceAfterUpkeep, mostAtOnce);
         rows.Next();)
        abandoned.push_back(rows.Int(0));
    for (int id : abandoned)
        Load(books, id);
}

int64_t Clan::NewsTime(Books& books, int player)
{
    return books.Store.Number(
        "SELECT changed_at FROM clans WHERE id = (SELECT clan FROM clan_members WHERE player = ?)", player);
}

// The pointer leads into m_members, so it is invalid after Add(), Remove() or End(), which reload
// or clear the list.
ClanMember* Clan::Find(int player)
{
    auto found = std::ranges::find(m_members, player, &ClanMember::Player);
    return found == m_members.end() ? nullptr : &*found;
}

const std::vector<Json>& Clan::Levels() const { return m_books->Content.Options["ClanSettings"]["places"].Items(); }

// Each level adds its places to those of the levels below: with 10, 5 and 5 in the tables, a clan
// of level 2 has 15. Levels beyond the tables add nothing.
int Clan::Places() const
{
    const std::vector<Json>& levels = Levels();
    int places = 0;
    for (int level = 0; level < std::min(Level(), int(levels.size())); ++level)
        places += levels[level]["places"].Int();
    return places;
}

Amount Clan::Upkeep(bool premium) const
{
    const int level = std::min(Level(), int(Levels().size()));   // the tables may have had more levels
    // The first entry is level 1, hence the -1. at() throws if the tables are empty.
    return Amount(Levels().at(level - 1)[premium ? "tollVipPrice" : "tollPrice"]);
}

void Clan::ProlongUpkeep(bool premium)
{
    auto prolong = [this](const char* end) {
        // Time still paid for is kept, and time already past isn't charged. If standard upkeep has
        // 10 days left and premium has none, buying premium moves the first end to 25 days from
        // now and the second to 15.
        m_state.Set(end, std::max(m_state[end].Whole(), m_books->Now) + UpkeepPeriod);
    };
    prolong("maintenanceEnds");
    if (premium)
        prolong("premiumEnds");
}

/// Nobody could pay while the server was off, so after a pause there is some time for it.
int64_t Clan::EndsAt() const
{
    constexpr int64_t timeToPay = Week;
    const int64_t pause = m_books->Store.Number("SELECT value FROM marks WHERE name = 'end_of_pause'");
    // The later of the two ends counts. If upkeep ran out 70 days ago, its grace ended 10 days
    // ago, but with a pause that ended 2 days ago the clan still has 5 days.
    return std::max(m_state["maintenanceEnds"].Whole() + GraceAfterUpkeep, pause + timeToPay);
}

void Clan::SetCommonFee(int percent)
{
    // Read before "commonFee" is overwritten, because it may come from that field. It is the fee
    // in force, not one that is still waiting: if 10 counts and 20 was set an hour ago, setting 15
    // is still a rise from 10 and waits a day, while 5 counts at once.
    const int present = PresentCommonFee();
    m_state.Set("commonFee", percent);
    m_state.Set("formerCommonFee", present);
    m_state.Set("commonFeeBegins", m_books->Now + (percent > present ? Day : 0));
}

int Clan::PresentCommonFee() const
{
    return m_state[m_books->Now < CommonFeeBegins() ? "formerCommonFee" : "commonFee"].Int();
}

int64_t Clan::Coffers(CurrencyType currency) const { return m_state["coffers"][NameOf(currency)].Whole(); }

// Also books payments, as negative amounts. It checks no balance, so whoever takes money out has
// to do that first, as TryPay() does.
void Clan::Earn(const Amount& amount)
{
    m_state.At("coffers").Set(NameOf(amount.Currency), Coffers(amount.Currency) + amount.Value);
}

/// A day's gifts are one entry, so that nobody can fill the list with small ones.
void Clan::Receive(int player, const Amount& amount, bool isFee)
{
    // Changes only the state in memory, whereas the entry below is stored at once. The caller has
    // to Save(), or the list would show a gift that the coffers lack.
    Earn(amount);
    // On a conflict the new amounts are added to the day's entry and its time moves on. Gifts and
    // fees have separate columns: a gift of 100 and a fee of 5 in the same currency give value 100
    // and fee 5.
    m_books->Store.Run("INSERT INTO clan_gifts (player, day, clan, currency, time, value, fee) "
                       "VALUES (?1, ?2, ?3, ?4, ?5, ?6, ?7) "
                       "ON CONFLICT DO UPDATE SET time = ?5, value = value + ?6, fee = fee + ?7",
        player, m_books->Calendar.DayOf(m_books->Now), m_id, NameOf(amount.Currency), m_books->Now,
        isFee ? 0 : amount.Value, isFee ? amount.Value : 0);
}

bool Clan::TryPay(const std::vector<Amount>& price)
{
    // All parts are checked before the first is taken, so a refusal leaves the coffers as they
    // were. Each part is compared by itself, so a price should name a currency only once.
    if (std::ranges::any_of(price, [this](const Amount& part) { return Coffers(part.Currency) < part.Value; }))
        return false;
    for (const Amount& part : price)
        Earn({part.Currency, -part.Value});
    return true;
}

std::optional<int> Clan::LevelOf(const char* list, int id) const
{
    for (const Json& entry : m_state[list].Items())
        if (entry[IdKey(list)].Int() == id)
            return entry["level"].Int();
    return std::nullopt;
}

// Changes the entry with this id or appends one, so an id stays unique in its list. LevelOf()
// relies on that, as it stops at the first match.
void Clan::SetLevelOf(const char* list, int id, int level)
{
    std::vector<Json>& entries = m_state.At(list).Items();
    for (Json& entry : entries)
        if (entry[IdKey(list)].Int() == id)
            return entry.Set("level", level);
    entries.push_back(Json::Object({{IdKey(list), id}, {"level", level}}));
}

void Clan::Add(int player, ClanRank rank)
{
    m_books->Store.Run("INSERT INTO clan_members (player, clan, rank, joined_at) VALUES (?, ?, ?, ?)", player, m_id,
        int(rank), m_books->Now);
    // Without a clan in the condition, this also withdraws the player's requests to other clans.
    m_books->Store.Run("DELETE FROM clan_requests WHERE player = ?", player);
    // Drops what this clan had told him before, such as the invitation he accepted.
    ClanNews::Forget(*m_books, player, m_id);
    // Ranks and fees are read from the table again, so changes to members that weren't saved are
    // lost here.
    LoadMembers();
}

void Clan::Remove(int player)
{
    ClanMember* leaving = Find(player);
    // Noted now, because LoadMembers() below leaves the pointer dangling.
    bool wasCommander = leaving && leaving->Rank == ClanRank::Commander;
    // His points of this week leave the clan's score with him; they are known only while he is in
    // the list.
    if (leaving)
        Leagues::AddScore(*m_books, m_id, -leaving->WeekScore);
    m_books->Store.Run("DELETE FROM clan_members WHERE player = ? AND clan = ?", player, m_id);
    LoadMembers();
    // The last member takes the clan with him. A Save() by the caller then does nothing.
    if (m_members.empty())
        return End();
    // The smallest tuple wins: first those seen within two weeks, then the lowest rank value, then
    // the highest score. Someone active yesterday thus goes before a higher rank last seen 15 days
    // ago. On a full tie the lower player id wins, as the list is sorted by it.
    if (wasCommander)
        GiveCommand(*std::ranges::min_element(m_members, {}, [this](const ClanMember& member) {
            const bool isAway = member.LastActive < m_books->Now - 2 * Week;
            return std::tuple(isAway, member.Rank, -member.TotalScore);
        }));
}

void Clan::GiveCommand(ClanMember& member)
{
    // Other ranks stay as they are, so a Commander who remains in the clan has to be given another
    // one by the caller. The new rank is stored only by Save(), the news at once.
    member.Rank = ClanRank::Commander;
    ClanNews::Tell(*m_books, member.Player, *this, ClanEvent::Command);
}

void Clan::Save()
{
    // After End() the clan's rows are gone.
    if (m_members.empty())
        return;
    // changed_at is what NewsTime() returns, so every save that gets here counts as a change of
    // the clan.
    m_books->Store.Run("UPDATE clans SET state = ?, changed_at = ? WHERE id = ?", m_state.Write(), m_books->Now, m_id);
    // Only rank and fee are written back; the scores in the list are copies for reading.
    for (const ClanMember& member : m_members)
        m_books->Store.Run("UPDATE clan_members SET rank = ?, fee = ? WHERE player = ?", int(member.Rank),
            member.ChosenFee, member.Player);
}

// Premium clans can switch at any time, others once the time in "buffSwitchFrom" is reached.
bool Clan::CanSwitchBonus() const { return IsPremium() || m_state["buffSwitchFrom"].Whole() <= m_books->Now; }

Json Clan::Describe() const
{
    Amount prize = Leagues::LastPrizeOf(*m_books, m_id);
    int64_t weekBegan = m_books->WeekEnd - Week;
    Json members = Json::List();
    // Someone who joined exactly when the week began, or later, is shown 0 in the prize's
    // currency.
    for (const ClanMember& member : m_members)   // last week's prize went to those who were members at its end
        members.Add(Describe(member, member.JoinedAt < weekBegan ? prize : Amount(prize.Currency, 0)));

    Json clan = DescribeCard();
    clan.Set("members", std::move(members));
    clan.Set("contributions", Contributions(ByMember, weekBegan));
    // Reaches back to the start of last week, so it covers that week and the present one, while
    // the totals by member cover the present one alone.
    clan.Set("contributionsLast", Contributions(ByDay, weekBegan - Week));
    return clan;
}

Json Clan::DescribeCard() const
{
    Leagues::Place standing = Leagues::PlaceOf(*m_books, m_id);
    Amount perPlace = Upkeep(false), perPlacePremium = Upkeep(true);
    // The totals are for all places of the clan's level, whether taken or free.
    Amount total = TotalUpkeep(false), totalPremium = TotalUpkeep(true);
    Json coffers = Json::List();
    for (CurrencyType currency : CofferOrder)
        coffers.Add(Amount(currency, Coffers(currency)).ToJson());

    // The two "ButtonEnable" flags compare as TryPay() does, so they are true just when the
    // payment would succeed. "commonFee" is the fee last set, even before "commonFeeBegins".
    return Json::Object({
        {"id", m_id},
        {"name", m_state["name"]},
        {"slogan", m_state["slogan"]},
        {"image", m_state["image"]},
        {"place", standing.Number},
        {"score", standing.Score},
        {"league", m_state["league"]},
        {"level", Level()},
        {"commonFee", m_state["commonFee"]},
        {"commonFeeBegins", CommonFeeBegins()},
        {"maintenanceEnds", m_state["maintenanceEnds"]},
        {"clanEnds", EndsAt()},
        {"maintenancePremium", IsPremium()},
        {"premiumEnds", m_state["premiumEnds"]},
        {"membersCount", int(m_members.size())},
        {"maxMembersCount", Places()},
        {"coffersAccount", std::move(coffers)},
        {"maintenancePricePerSlot", perPlace.ToJson()},
        {"maintenancePricePerSlotPremium", perPlacePremium.ToJson()},
        {"maintenancePriceTotal", total.ToJson()},
        {"maintenancePriceTotalPremium", totalPremium.ToJson()},
        {"maintenancePriceTotalButtonEnable", Coffers(total.Currency) >= total.Value},
        {"maintenancePriceTotalPremiumButtonEnable", Coffers(totalPremium.Currency) >= totalPremium.Value},
        {"enabledBuff", m_state["enabledBuff"]},
        {"isBuffSwitchAllowed", CanSwitchBonus()},
        {"buffs", m_state["buffs"].IsList() ? m_state["buffs"] : Json::List()},
        {"consumables", m_state["consumables"].IsList() ? m_state["consumables"] : Json::List()},
    });
}

void Clan::LoadMembers()
{
    m_members.clear();
    Rows rows = m_books->Store.Query(
        "SELECT player, rank, fee, m.week_score, m.last_week_score, total_score, name, "
        "experience, joined_at, last_active FROM clan_members m JOIN players ON players.id = player WHERE clan = ? "
        "ORDER BY player",
        m_id);
    // The braces fill ClanMember in the order of its fields, so the columns of the query, the
    // indexes here and the struct have to change together.
    while (rows.Next())
        m_members.push_back({rows.Int(0), ClanRank(rows.Int(1)), rows.Int(2), rows.Int(3), rows.Int(4), rows.Int(5),
            rows.Text(6), rows.Int(7), rows.Long(8), rows.Long(9)});
}

void Clan::End()
{
    // Has to come before the deletions and the clearing of the list. The news carries the clan's
    // name itself and isn't deleted below, so members can read it when the clan is gone.
    for (const ClanMember& member : m_members)
        ClanNews::Tell(*m_books, member.Player, *this, ClanEvent::Dissolution);
    m_books->Store.Run("DELETE FROM chat WHERE room = ?", ChatRoom());
    for (const char* statement : {"DELETE FROM clan_members WHERE clan = ?", "DELETE FROM clan_requests WHERE clan = ?",
             "DELETE FROM clan_gifts WHERE clan = ?", "DELETE FROM clans WHERE id = ?"})
        m_books->Store.Run(statement, m_id);
    // Marks the clan as ended for Save().
    m_members.clear();
}

Json Clan::Describe(const ClanMember& member, const Amount& prize) const
{
    // "fee" already includes a raised common fee that counts only from tomorrow. The previous
    // total is the total without this week: 130 with 30 this week gives 100.
    return Json::Object({
        {"id", member.Player},
        {"nickName", member.Name},
        {"countryCode", m_books->Country},
        {"level", server::LevelOf(member.Experience)},
        {"rank", int(member.Rank)},
        {"fee", FeeOf(member)},
        {"battleRating", member.WeekScore},
        {"battleRatingPrev", member.LastWeekScore},
        {"totalScore", member.TotalScore},
        {"totalScorePrev", member.TotalScore - member.WeekScore},
        {"prize", prize.ToJson()},
    });
}

Json Clan::DescribeApplicants() const
{
    Json applicants = Json::List();
    Rows rows = m_books->Store.Query("SELECT id, week_score, last_week_score, name, experience FROM scored_players "
                                     "WHERE id IN (SELECT player FROM clan_requests WHERE clan = ?) ORDER BY id",
        m_id);
    // An applicant's total is set to his week's score, so "totalScorePrev" comes out as 0. His
    // rank and chosen fee keep the defaults, so the fee shown is the clan's common one.
    while (rows.Next())
        applicants.Add(Describe({.Player = rows.Int(0),
                                    .WeekScore = rows.Int(1),
                                    .LastWeekScore = rows.Int(2),
                                    .TotalScore = rows.Int(1),
                                    .Name = rows.Text(3),
                                    .Experience = rows.Int(4)},
            {CurrencyType::Silver, 0}));
    return applicants;
}

Json Clan::Contributions(const char* query, int64_t since) const
{
    Json contributions = Json::List();
    constexpr int most = 100;
    // Works for both queries because they take clan, time and limit as ?1 to ?3 and give time,
    // name, currency, value and day in this order. An empty name marks a day's fees. The day is a
    // number that becomes seconds again: 20000 * 86400 = 1728000000.
    Rows rows = m_books->Store.Query(query, m_id, since, most);
    while (rows.Next())
        contributions.Add(Json::Object({
            {"time", rows.Long(4) * Day},   // the client shows its date, UTC
            {"nickName", rows.Text(1)},
            {"isFee", rows.Text(1).empty()},
            {"price", Json::Object({{"currency", rows.Text(2)}, {"value", rows.Long(3)}})},
        }));
    return contributions;
}

}
