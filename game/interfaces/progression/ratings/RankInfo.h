#pragma once

#include "game/interfaces/progression/ratings/IUIRankInfo.h"

namespace KV
{
class IProfile;

/// A rank with the player's progress as it was when the record was made.
class RankInfo final : public engine::Object, public virtual IUIRankInfo
{
public:
    using Values = std::vector<engine::Ref<CurrencyValue>>;

    RankInfo(int id, std::string name, engine::Ref<engine::Sprite> sprite, Values awards, Values daily,
        const IProfile& profile);

    int ID() const override { return m_id; }   // the level that it stands for, less one
    std::string Name() const override { return m_name; }
    engine::Ref<engine::Sprite> Sprite() const override { return m_sprite; }
    KV::Status Status() const override { return {}; }
    const Values& Awards() const override { return m_awards; }
    const Values& Daily() const override { return m_daily; }
    engine::Ref<Clamper> Exp() const override { return m_exp; }

private:
    int m_id;
    std::string m_name;
    engine::Ref<engine::Sprite> m_sprite;
    Values m_awards;
    Values m_daily;
    engine::Ref<Clamper> m_exp;
};
}
