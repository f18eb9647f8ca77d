#pragma once

#include "game/interfaces/clans/ClanRank.h"
#include "server/Books.h"
#include "server/players/Player.h"

namespace server
{

struct ClanMember
{
    int Player = 0;
    KV::ClanRank Rank = KV::ClanRank::Soldier;
    int ChosenFee = 0;   // percent of what he earns
    int WeekScore = 0;
    int LastWeekScore = 0;
    int TotalScore = 0;
    std::string Name;
    int Experience = 0;
    int64_t JoinedAt = 0;   // Unix seconds
    int64_t LastActive = 0;

    bool Leads() const { return Rank == KV::ClanRank::Commander || Rank == KV::ClanRank::DepCommander; }
};

/// A clan with its members and its coffers. What is changed is written by Save().
class Clan
{
public:
    static std::optional<Clan> Load(Books& books, int id);
    static std::optional<Clan> Of(Books& books, int player);
    static Clan Create(Books& books, const Player& founder, const std::string& name, const std::string& slogan,
        const std::string& image);
    static bool IsTaken(Books& books, const std::string& name);
    /// Loads a limited number of clans whose upkeep expired long ago, which ends them or has their coffers pay. The
    /// others follow when they are next loaded.
    static void EndAbandoned(Books& books);
    /// When the player's clan last changed; 0 without one.
    static int64_t NewsTime(Books& books, int player);

    int Id() const { return m_id; }
    const engine::Json& operator[](std::string_view key) const { return m_state[key]; }
    void Set(std::string_view key, engine::Json value) { m_state.Set(key, std::move(value)); }
    const std::vector<ClanMember>& Members() const { return m_members; }
    ClanMember* Find(int player);
    int Level() const { return m_state["level"].Int(1); }
    /// The tables of all levels: their places, and the prices of buying and keeping them. The first is level 1.
    const std::vector<engine::Json>& Levels() const;
    int Places() const;
    bool IsFull() const { return int(m_members.size()) >= Places(); }
    bool HasUpkeep() const { return m_state["maintenanceEnds"].Whole() > m_books->Now; }
    Amount Upkeep(bool premium) const;   // of each place
    Amount TotalUpkeep(bool premium) const { return Upkeep(premium) * Places(); }
    /// Adds a period of upkeep. Premium days come first; standard ones that were paid before follow them.
    void ProlongUpkeep(bool premium);
    /// When the clan is dissolved, unless somebody pays its upkeep. On that day the coffers pay it themselves if they
    /// can.
    int64_t EndsAt() const;
    bool IsPremium() const { return m_state["premiumEnds"].Whole() > m_books->Now; }
    /// A higher common fee counts a day after it was set, a lower one at once.
    void SetCommonFee(int percent);
    int64_t CommonFeeBegins() const { return m_state["commonFeeBegins"].Whole(); }
    /// What the member pays: his own choice, but at least the common fee.
    int FeeOf(const ClanMember& member) const { return std::max(member.ChosenFee, m_state["commonFee"].Int()); }
    /// What he pays until the common fee counts.
    int PresentFeeOf(const ClanMember& member) const { return std::max(member.ChosenFee, PresentCommonFee()); }

    int64_t Coffers(KV::CurrencyType currency) const;
    /// Takes a member's gift or fee into the coffers and the list of contributions.
    void Receive(int player, const Amount& amount, bool isFee);
    bool TryPay(const std::vector<Amount>& price);

    /// The level of a researched bonus or consumable; none before it was.
    std::optional<int> LevelOf(const char* list, int id) const;
    /// Whether members can buy this consumable, which only clans have.
    bool Sells(int consumable) const { return HasUpkeep() && LevelOf("consumables", consumable); }
    void SetLevelOf(const char* list, int id, int level);

    void Add(int player, KV::ClanRank rank);
    /// Removes a member. The best remaining one succeeds a Commander, if possible one who still plays. A clan without
    /// members is deleted.
    void Remove(int player);
    /// Makes a member the Commander, and tells him.
    void GiveCommand(ClanMember& member);
    void Save();

    bool CanSwitchBonus() const;
    std::string ChatRoom() const { return "clan " + std::to_string(m_id); }

    /// Serialises the clan and its join requests for the client.
    engine::Json Describe() const;
    engine::Json DescribeCard() const;   // without its members and their contributions
    engine::Json DescribeApplicants() const;

private:
    Clan(Books& books, int id, engine::Json state) : m_books(&books), m_id(id), m_state(std::move(state)) {}
    void LoadMembers();
    void End();
    int PresentCommonFee() const;
    void Earn(const Amount& amount);
    engine::Json Describe(const ClanMember& member, const Amount& prize) const;
    engine::Json Contributions(const char* query, int64_t since) const;

    Books* m_books;
    int m_id;
    engine::Json m_state;
    std::vector<ClanMember> m_members;
};

}
