#pragma once

#include "game/interfaces/clans/IUIClanAward.h"

namespace engine
{
class Json;
}

namespace KV
{
/// A notice about the clan's result of a tournament week. A number that is -1 reads as a placeholder.
class ClanAward final : public engine::Object, public virtual IUIClanAward
{
public:
    ClanAward() = default;
    explicit ClanAward(const engine::Json& notice);
    /// Returns whether the notice has the two keys without which it can't be shown and answered.
    static bool IsComplete(const engine::Json& notice);

    int League() const override { return KeptLeague(m_league); }
    int PrevLeague() const override { return KeptLeague(m_prevLeague); }
    int Place() const override;
    int Investment() const override;
    engine::Ref<CurrencyValue> Award() const override;
    bool Victory() const override { return m_victory; }
    const std::string& IdNotification() const { return m_idNotification; }

private:
    static constexpr int unknown = -1;
    static int KeptLeague(int& league);

    mutable int m_league = unknown;
    mutable int m_prevLeague = unknown;
    int m_place = unknown;
    bool m_victory = false;
    int m_investment = unknown;
    engine::Ref<CurrencyValue> m_award;
    std::string m_idNotification;
};
}
