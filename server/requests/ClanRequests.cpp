/*
 * Answers the players' clan requests, from fees and upkeep to members, bonuses and invitations.
 * Most handlers run alike: OwnClan loads the clan and checks the player's right, Require turns
 * down what isn't allowed, the loaded Clan is changed, and Finish saves it and sends it back.
 * Saving comes last, so a refused request doesn't reach it. Handlers that only look something up,
 * ask, invite or answer a notice do without Finish. AddClanRequests ties the handlers to their
 * keys.
 */
#include "server/Exchange.h"
#include "server/Refusal.h"
#include "server/books/Time.h"
#include "server/clans/ClanNews.h"
#include "server/clans/Entry.h"
#include "server/clans/Leagues.h"
#include "server/players/Players.h"
#include "server/requests/Routes.h"

using namespace engine;
using Http::Error;
using KV::ClanRank;
using KV::CurrencyType;
using KV::DataKey;

namespace server
{

namespace
{

// SelectBonus adds this to Books.Now, so it must stay in the same unit as Day and Now.
constexpr int64_t BonusLock = 15 * Day;
// The commander's range is 0 to 60, both included.
constexpr int HighestCommonFee = 60;
// A personal fee runs from the common fee up to this. It must not drop below HighestCommonFee, or
// a member of a clan with a high common fee would have no valid choice left.
constexpr int HighestFee = 90;

// What a request demands of the member who sends it. The commander meets each of these, because
// OwnClan tests his rank apart from the right asked for.
enum class Right
{
    Everyone,
    Leaders,   // the Commander and his deputies
    Commander,
};

/// Returns the player's clan. Refused without a clan or without the given right.
Clan OwnClan(Exchange& exchange, Right right = Right::Everyone)
{
    int player = exchange.Player().Id();
    std::optional<Clan> clan = Clan::Of(exchange.Books, player);
    Require(clan.has_value(), Error::PLAYER_NOT_IN_CLAN);
    // Find can be dereferenced here, since the clan was looked up by this very player.
    const ClanMember& me = *clan->Find(player);
    // A deputy passes Leaders through Leads(), but not Commander, where only the rank counts. A
    // soldier passes only Everyone.
    bool hasRight =
        right == Right::Everyone || me.Rank == ClanRank::Commander || (right == Right::Leaders && me.Leads());
    Require(hasRight, Error::CLAN_MEMBER_PERMISSION_DENIED);
    // Without the move the Clan would be copied, as it is a part of the optional and not a local
    // variable itself. "me" points into the clan and must not be used after this.
    return std::move(*clan);
}

/// Writes the clan and sends it back with the answer.
void Finish(Exchange& exchange, Clan& clan)
{
    // Handlers come here even when they found nothing to change, so that the client gets the
    // present state instead of an error.
    clan.Save();
    exchange.Player().SendAs("ClanInfo", clan.Describe());
}

// Reads the fee from the request, with both bounds allowed. The bounds are tested before the
// fraction is cut off: with a lowest fee of 20, 19.9 is refused and 20.9 becomes 20. Testing first
// also keeps numbers that an int can't hold away from the cast.
int AskedFee(Exchange& exchange, int lowest, int highest)
{
    const Json fee = exchange.Document("fee");
    Require(fee.IsNumber() && fee.Number() >= lowest && fee.Number() <= highest);
    return int(fee.Number());
}

/// Whoever chooses the common fee follows it when it changes.
void SetPersonalFee(Exchange& exchange)
{
    Clan clan = OwnClan(exchange);
    const int common = clan["commonFee"].Int(), asked = AskedFee(exchange, common, HighestFee);
    // 0 stands for "no choice of his own". With a common fee of 20, asking for 35 stores 35, while
    // asking for 20 stores 0.
    clan.Find(exchange.Player().Id())->ChosenFee = asked > common ? asked : 0;
    Finish(exchange, clan);
}

/// Tells a member who is going to give more than now.
void TellOfHigherFee(Books& books, const Clan& clan, const ClanMember& member)
{
    if (member.Rank != ClanRank::Commander && clan.FeeOf(member) > clan.PresentFeeOf(member))
        ClanNews::Tell(books, member.Player, clan, ClanEvent::Fee);
}

// The new fee is set before the loop, because TellOfHigherFee compares what each member is going
// to give with what he gives now. Members whose own choice still lies above the common fee thus
// needn't be told.
void SetCommonFee(Exchange& exchange)
{
    Clan clan = OwnClan(exchange, Right::Commander);
    clan.SetCommonFee(AskedFee(exchange, 0, HighestCommonFee));
    for (const ClanMember& member : clan.Members())
        TellOfHigherFee(exchange.Books, clan, member);
    Finish(exchange, clan);
}

// Removes the listed members in one go. One bad id refuses the whole request before Finish is
// reached. An id listed twice is refused too: at its second turn the member is no longer found.
void Exclude(Exchange& exchange)
{
    Clan clan = OwnClan(exchange, Right::Leaders);
    const Json players = exchange.Document("playerId");
    for (const Json& id : players.Items())
    {
        const ClanMember* member = clan.Find(id.Int());
        Require(member != nullptr, Error::CLAN_PLAYER_IS_NOT_IN_CLAN);
        Require(member->Rank != ClanRank::Commander, Error::CLAN_CAN_NOT_REMOVE_COMMANDER);
        // A deputy may exclude another deputy but not himself. Whoever wants to go uses Leave,
        // which also sets the time before he can join a clan again.
        Require(member->Player != exchange.Player().Id(), Error::CLAN_MEMBER_PERMISSION_DENIED);
        // The notice goes out before the removal, as "member" points into the clan and must not be
        // used once Remove has run.
        ClanNews::Tell(exchange.Books, member->Player, clan, ClanEvent::Exclusion);
        clan.Remove(member->Player);
    }
    Finish(exchange, clan);
}

/// Refused when another leader has raised the price since the player saw it.
void PayFromCoffers(const Exchange& exchange, Clan& clan, const std::vector<Amount>& price)
{
    // Each part is compared with what the player agreed to before any money is touched, so a
    // changed price is reported ahead of empty coffers.
    for (const Amount& part : price)
        exchange.RequireAgreed(part);
    Require(clan.TryPay(price), Error::CLAN_NOT_ENOUGH_MONEY);
}

/// The leaders also pay ahead. Once the upkeep has run out, any member can pay the standard one.
void ProlongUpkeep(Exchange& exchange)
{
    // Only the exact text "True" means premium; anything else asks for the standard upkeep.
    const bool isPremium = exchange.Text("maintenancePremium") == "True";
    Clan clan = OwnClan(exchange, isPremium ? Right::Leaders : Right::Everyone);
    if (clan.HasUpkeep() && !clan.Find(exchange.Player().Id())->Leads())
        return Finish(exchange, clan);   // another member has been faster
    // Reached by a leader at any time, and by other members only when no upkeep is running and the
    // standard one is asked for.
    PayFromCoffers(exchange, clan, {clan.TotalUpkeep(isPremium)});
    clan.ProlongUpkeep(isPremium);
    Finish(exchange, clan);
}

// Moves money from the player to the clan's coffers, one currency entry at a time. The clan is
// saved after the last entry.
void Contribute(Exchange& exchange)
{
    Player& player = exchange.Player();
    Clan clan = OwnClan(exchange);
    const Json prices = exchange.Document("prices");
    // There is no use for more entries than there are currencies, so the list is bounded by their
    // number.
    Require(prices.Count() <= Members<CurrencyType>().size());
    for (const Json& price : prices.Items())
    {
        const Amount amount = Amount::InTexts(price);
        bool isAccepted = amount.Currency == CurrencyType::Gold || amount.Currency == CurrencyType::Silver;
        Require(isAccepted, Error::CLAN_CAN_NOT_TRANSFER_MONEY);
        // A negative value would turn the payment round and take money out of the coffers.
        Require(amount.Value > 0);
        player.Pay(amount);
        clan.Receive(player.Id(), amount, false);
    }
    Finish(exchange, clan);
}

void Enlarge(Exchange& exchange)
{
    Clan clan = OwnClan(exchange, Right::Leaders);
    // Levels count from 1, their entries from 0. At level 3, entry 3 is therefore the price of
    // level 4. With 10 entries, level 10 is the last, and this check keeps the index below within
    // the list.
    Require(clan.Level() < int(clan.Levels().size()), Error::CLAN_IMPROVEMENT_IS_MAXED_OUT);
    PayFromCoffers(exchange, clan, {Amount(clan.Levels()[clan.Level()]["buyPrice"])});
    clan.Set("level", clan.Level() + 1);
    Finish(exchange, clan);
}

void Shrink(Exchange& exchange)
{
    Clan clan = OwnClan(exchange, Right::Commander);
    Require(clan.Level() > 1);
    // The level is lowered first so that Places() below answers for the smaller clan. If the
    // members don't fit, the refusal comes before Finish and the lower level isn't saved.
    clan.Set("level", clan.Level() - 1);
    Require(int(clan.Members().size()) <= clan.Places());
    Finish(exchange, clan);
}

void Leave(Exchange& exchange)
{
    Clan clan = OwnClan(exchange);
    clan.Remove(exchange.Player().Id());
    // He can't join a clan until one Day from now. The date is kept with the player, not with the
    // clan he leaves.
    exchange.Player().Change("EndBanTimeForJoinClan") = exchange.Books.Now + Day;
    Finish(exchange, clan);
}

void TellStandings(Exchange& exchange)
{
    exchange.Player();
    exchange.Answer.Set("tournament", Leagues::Standings(exchange.Books));
}

void TellClan(Exchange& exchange)
{
    exchange.Player();
    // Any clan can be looked up by its id, not just the player's own. An unknown id is refused.
    std::optional<Clan> clan = Clan::Load(exchange.Books, exchange.Whole("clanId"));
    Require(clan.has_value());
    exchange.Answer.Set("clanInfo", clan->Describe());
}

void AcceptMember(Exchange& exchange)
{
    Clan clan = OwnClan(exchange, Right::Leaders);
    int player = exchange.Whole("playerId");
    // This must come before the check for another clan, which would refuse a player who is already
    // in this one.
    if (clan.Find(player))
        return Finish(exchange, clan);   // another leader has accepted the player meanwhile
    Require(!Clan::Of(exchange.Books, player), Error::CLAN_MEMBER_ALREADY_IN_CLAN);
    // Only a player who has asked this very clan can be accepted, so a leader can't draw in others
    // by their id.
    Require(HasAsked(exchange.Books, player, clan.Id()), Error::CLAN_PLAYER_IS_NOT_IN_CLAN);
    Require(!clan.IsFull(), Error::CLAN_IS_FULL);
    clan.Add(player, ClanRank::Soldier);
    ClanNews::Tell(exchange.Books, player, clan, ClanEvent::Acceptance);
    Finish(exchange, clan);
}

void RefuseMember(Exchange& exchange)
{
    Clan clan = OwnClan(exchange, Right::Leaders);
    const int player = exchange.Whole("playerId");
    // The refusal is remembered only while there is a request, and the question is put before the
    // DELETE removes it. A leader who refuses the same player again just gets the clan back.
    if (HasAsked(exchange.Books, player, clan.Id()))
        RememberRefusal(exchange.Books, player, clan.Id(), Proposal::Request);
    exchange.Books.Store.Run("DELETE FROM clan_requests WHERE clan = ? AND player = ?", clan.Id(), player);
    Finish(exchange, clan);
}

// Gives all three currencies, including those that cost 0, so PayFromCoffers compares each of them
// with the agreed price.
std::vector<Amount> CostOf(const Json& level)
{
    const Json& cost = level["unlockCost"];
    return {{CurrencyType::Silver, cost["silver"].Whole()}, {CurrencyType::Gold, cost["gold"].Whole()},
        {CurrencyType::Exp, cost["exp"].Whole()}};
}

/// Raises a bonus or a consumable by one level. The first entry of its levels is level 0.
void LevelUp(Exchange& exchange, const char* list, const Json& definitions, Error unknown)
{
    Clan clan = OwnClan(exchange, Right::Leaders);
    int id = exchange.Whole("id");
    auto definition =
        std::ranges::find_if(definitions.Items(), [id](const Json& candidate) { return candidate["id"].Int() == id; });
    // A definition without levels counts as unknown, as there is nothing to pay for.
    Require(definition != definitions.Items().end() && (*definition)["levels"].Count() > 0, unknown);

    // Something not yet researched has no level, which makes -1 + 1 = 0, the first entry. From
    // level 2 the next is 3; with 4 entries, the step from 3 to 4 is refused.
    int next = clan.LevelOf(list, id).value_or(-1) + 1;
    const std::vector<Json>& levels = (*definition)["levels"].Items();
    Require(next < int(levels.size()), Error::CLAN_IMPROVEMENT_IS_MAXED_OUT);
    // Improvements need a running upkeep, however full the coffers are. The player is told of
    // missing money in both cases.
    Require(clan.HasUpkeep(), Error::CLAN_NOT_ENOUGH_MONEY);
    PayFromCoffers(exchange, clan, CostOf(levels[next]));
    clan.SetLevelOf(list, id, next);
    Finish(exchange, clan);
}

void ResearchBonus(Exchange& exchange)
{
    const Books& books = exchange.Books;
    const std::vector<Json>& bonuses = books.Content.Rules["clanBonuses"].Items();
    // The id must be listed for clans as well as defined: the same "buffs" definitions also give
    // the prices for BuyBuff, so being defined there isn't enough.
    bool isForClans = std::ranges::find(bonuses, Json(exchange.Whole("id"))) != bonuses.end();
    Require(isForClans, Error::CLAN_INVALID_BUFF);
    LevelUp(exchange, "buffs", books.Content.Options["TavroData"]["buffs"], Error::CLAN_INVALID_BUFF);
}

void ResearchConsumable(Exchange& exchange)
{
    const Books& books = exchange.Books;
    const Item* item = books.Content.Goods.FindItem(exchange.Whole("id"));
    Require(item && item->IsForClans, Error::CLAN_INVALID_CONSUMABLE);
    LevelUp(exchange, "consumables", books.Content.Options["TavroData"]["consumables"], Error::CLAN_INVALID_CONSUMABLE);
}

void SelectBonus(Exchange& exchange)
{
    Clan clan = OwnClan(exchange, Right::Leaders);
    int id = exchange.Whole("id");
    // Level 0 is enough here; only a bonus that was never researched has no value.
    Require(clan.LevelOf("buffs", id).has_value(), Error::CLAN_INVALID_BUFF);
    // Leaving here keeps the lock as it is. Otherwise a repeated request would be refused by the
    // lock, or would start it anew.
    if (clan["enabledBuff"].Int() == id)
        return Finish(exchange, clan);   // confirmed, not replaced
    Require(clan.CanSwitchBonus(), Error::CLAN_SWITCH_BUFF_DENIED);
    clan.Set("enabledBuff", id);
    clan.Set("buffSwitchFrom", exchange.Books.Now + BonusLock);
    Finish(exchange, clan);
}

void AskClan(Exchange& exchange) { AskToJoin(exchange.Books, exchange.Player(), exchange.Whole("clanId")); }

// Sends an invitation and changes nothing in the clan, hence the const and no Finish. The same
// entry conditions are checked again when it is accepted, since they may have changed by then.
void Invite(Exchange& exchange)
{
    Books& books = exchange.Books;
    const Clan clan = OwnClan(exchange, Right::Leaders);
    const Player other = Players::Load(books, exchange.Whole("playerId"));
    Require(!Clan::Of(books, other.Id()), Error::CLAN_MEMBER_ALREADY_IN_CLAN);
    CheckEntry(books, other, clan);
    // An invitation he still has and one he has turned down both count as repeated, so a clan
    // can't keep asking him.
    const bool isRepeated = ClanNews::IsInvited(books, other.Id(), clan.Id()) ||
        WasRefused(books, other.Id(), clan.Id(), Proposal::Invitation);
    Require(!isRepeated, Error::CLAN_PLAYER_ALREADY_ADDED_REQUEST);
    ClanNews::Tell(books, other.Id(), clan, ClanEvent::Invitation);
}

void AnswerInvitation(Exchange& exchange, const std::string& action)
{
    Books& books = exchange.Books;
    const Player& player = exchange.Player();
    // The number is looked up among the player's own invitations; 0 means that he has none with
    // it.
    const int number = exchange.Whole("id"), clanId = ClanNews::InvitingClan(books, player.Id(), number);
    Require(clanId != 0);
    // Postponing and refusing come before the clan is loaded, so they work even if it no longer
    // exists.
    if (action == "PostponeClan")
        return ClanNews::PostponeInvitation(books, player.Id(), number);
    if (action == "RefuseClan")
    {
        RememberRefusal(books, player.Id(), clanId, Proposal::Invitation);
        return ClanNews::Answered(books, player.Id(), number);
    }
    std::optional<Clan> clan = Clan::Load(books, clanId);
    // Any other action ends here, as does accepting a clan that can't be loaded.
    Require(action == "AcceptClan" && clan);
    Require(!Clan::Of(books, player.Id()), Error::CLAN_MEMBER_ALREADY_IN_CLAN);
    CheckEntry(books, player, *clan);
    clan->Add(player.Id(), ClanRank::Soldier);
    clan->Save();
    TellOfHigherFee(books, *clan, *clan->Find(player.Id()));   // he may have seen the invitation with the former fee
}

/// Answers an invitation or the notice of a prize.
void AnswerNotice(Exchange& exchange)
{
    const std::string& action = exchange.Text("action");
    if (action != "ClanAwardReceive")
        return AnswerInvitation(exchange, action);
    // A prize notice is found by its id as text, whereas invitations are found by a whole number.
    // An id that matches nothing is refused below.
    const size_t erased = std::erase_if(exchange.Player().Edit("ClanNotification").Items(),
        [id = exchange.Text("id")](const Json& notice) { return notice["id"].Text() == id; });
    Require(erased > 0);
}

}

// The handlers are local to this source, so one that isn't added here can't be reached.
void AddClanRequests(Routes& routes)
{
    routes.Add(DataKey::ClanActionPersonalFee, SetPersonalFee);
    routes.Add(DataKey::ClanAtionCommonFee, SetCommonFee);
    routes.Add(DataKey::ClanActionExclude, Exclude);
    routes.Add(DataKey::ClanActionProlongMaintenace, ProlongUpkeep);
    routes.Add(DataKey::ClanActionContribute, Contribute);
    routes.Add(DataKey::ClanActionIncrease, Enlarge);
    routes.Add(DataKey::ClanActionLeave, Leave);
    routes.Add(DataKey::ClanActionDecrease, Shrink);
    routes.Add(DataKey::ClanActionTournament, TellStandings);
    routes.Add(DataKey::ClanActionClanInfoTop, TellClan);
    routes.Add(DataKey::ClanActionAcceptMember, AcceptMember);
    routes.Add(DataKey::ClanActionRefuseMember, RefuseMember);
    routes.Add(DataKey::ClanActionBuffLevelUp, ResearchBonus);
    routes.Add(DataKey::ClanActionBuffSelect, SelectBonus);
    routes.Add(DataKey::ClanActionConsumableLevelUp, ResearchConsumable);
    routes.Add(DataKey::ClanActionAddRequest, AskClan);
    routes.Add(DataKey::ClanActionSendInvite, Invite);
    routes.Add(DataKey::ClanActionNotification, AnswerNotice);
}

}
