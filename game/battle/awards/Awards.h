/*
 * Declares the node that keeps the game server's answers about a battle and turns them, or an
 * estimate, into the contents of the result window. The setters collect the answers until the
 * statistics message arrives in Reaction, which uses and then clears them. Whether
 * m_lastServerAward has a value decides between TakeServerAward and EstimateAward. The ratio and
 * award tables are used by the estimate, except for m_vipRatios, which both ways need.
 */
#pragma once

#include "engine/base/objects/Injected.h"
#include "engine/base/text/Json.h"
#include "game/battle/awards/AwardRatio.h"
#include "game/core/bus/SenderBase.h"
#include "game/core/values/CurrencyValue.h"
#include "game/interfaces/battle/AwardParameter.h"
#include "game/interfaces/battle/IAwards.h"
#include "game/interfaces/battle/statistics/IStatistics.h"

namespace KV
{
class IDevelopmentData;
class IGameData;
class IMailBox;
class IMainData;
class IProfile;
class IUI;
class IUIBattleResult;
class IUnitHangar;

/// Opens the result window after a battle. Without an answer of the game server it estimates the award.
class Awards final : public NodeSenderBase, public virtual IAwards
{
public:
    engine::Ref<CurrencyValue> LastServerRating() const override { return m_lastServerRating; }
    void SetLastServerRating(engine::Ref<CurrencyValue> rating) override { m_lastServerRating = rating; }
    const Values& LastServerAward() const override;
    // Even an empty list passed here counts as an answer and switches off the estimate.
    void SetLastServerAward(Values award) override { m_lastServerAward = std::move(award); }
    const Values& LastServerAmmo() const override { return m_lastServerAmmo; }
    void SetLastServerAmmo(Values ammo) override { m_lastServerAmmo = std::move(ammo); }
    const Values& LastServerConsumed() const override { return m_lastServerConsumed; }
    void SetLastServerConsumed(Values consumed) override { m_lastServerConsumed = std::move(consumed); }
    void SetLastServerClanFee(int percent) override { m_lastServerClanFee = percent; }
    void SetLastServerDoubled(std::vector<int> cars) override { m_lastServerDoubled = std::move(cars); }
    // This flag is just stored for others; nothing in this class acts on it.
    bool IsWaitingForBattleEnd() const override { return m_isWaitingForBattleEnd; }
    void SetIsWaitingForBattleEnd(bool value) override { m_isWaitingForBattleEnd = value; }
    int BattleID() const override { return m_battleID; }
    void SetBattleID(int id) override { m_battleID = id; }

    // Replaces all four tables of the estimate, so pointers from FindAward don't outlive this
    // call.
    void LoadFromServer(const engine::Json& block) override;
    std::vector<AwardParameter> GetAwardParametersFromList(const engine::Json& list) const override;

    /// Fills the currency lists of the summary.
    void CalculateResultParams(const IStatistics::Items& items, IUIBattleResult& summary);

    // Handles StatisticsCalculated and ignores other messages. The parameters must contain the
    // battle summary and the statistic items.
    void Reaction(Message message, engine::Params& parameters) override;
    void Fields(engine::FieldList& fields) override;
    void StepStart() override;

private:
    using Amounts = engine::OrderedMap<CurrencyType, engine::Decimal>;

    void ShowResult(const IStatistics::Items& items, IUIBattleResult& summary);
    // Not a pure calculation: through TakeExperienceFactor it changes vehicles and possibly the
    // profile.
    Amounts CalculateBasePoints(const IStatistics::Items& items);
    // Returns the factor for the battle just ended and sets the vehicle's factor for the next one.
    float TakeExperienceFactor(IUnitHangar& vehicle);
    // Null if the parameter earns nothing.
    const AwardParameter* FindAward(const IUnitHangar& vehicle, StatisticParameter parameter) const;
    // Expects sums per parameter, not the items of single vehicles.
    double CalculateRatio(const IStatistics::Items& sums) const;
    float RatioOf(StatisticParameter parameter) const;
    void EstimateAward(const Amounts& base, double ratio, IUIBattleResult& summary) const;
    void TakeServerAward(IUIBattleResult& summary) const;
    std::vector<std::string> DoubledCars() const;

    bool m_debug = false;
    // The currencies that the estimate covers; without an entry here a currency gets no estimated
    // line.
    std::vector<CurrencyType> m_awardCurrencies;
    engine::Json m_storedAwards;   // in the server's form; they hold until it has sent its own
    // The common award table in parsed form, for vehicles without one of their own.
    std::vector<AwardParameter> m_awards;
    // Weights by parameter; the entry for Victories is the bonus for a won battle.
    std::vector<AwardRatio> m_ratios;
    engine::OrderedMap<CurrencyType, float> m_currencyRatios;
    // Factor of a premium account by currency; a currency without an entry counts as 1.
    engine::OrderedMap<CurrencyType, float> m_vipRatios;

    std::optional<Values> m_lastServerAward;   // an empty list is an answer too
    // Holds what was spent as given by the server; the sign is turned when the cost lines are
    // made.
    Values m_lastServerAmmo;
    Values m_lastServerConsumed;
    int m_lastServerClanFee = 0;   // percent
    // Vehicle IDs, which DoubledCars turns into names for the window.
    std::vector<int> m_lastServerDoubled;
    // May be null. It is added to the award lines as a line of its own.
    engine::Ref<CurrencyValue> m_lastServerRating;
    // Passed on to the result window and, unlike the answers above, kept after the battle.
    int m_battleID = 0;
    bool m_isWaitingForBattleEnd = false;

    engine::Injected<IProfile> m_profile;
    engine::Injected<IStatistics> m_statistics;
    engine::Injected<IMainData> m_mainData;
    engine::Injected<IMailBox> m_mailBox;
    engine::Injected<IUI> m_ui;
    engine::Injected<IDevelopmentData> m_developmentData;
    engine::Injected<IGameData> m_gameData;
};
}
