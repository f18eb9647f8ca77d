/*
 * Holds the days of the daily bonus calendar, in the order given to the constructor, with one flag
 * for whether the reward was obtained. The flag and the index are set separately, so neither
 * changes the other.
 */
#pragma once

#include "engine/base/objects/Object.h"
#include "game/interfaces/progression/IUIDailyAwards.h"

namespace KV
{
class IUIDailyBonus;

class DailyAwards final : public engine::Object, public virtual IUIDailyAwards
{
public:
    explicit DailyAwards(std::vector<engine::Ref<IUIDailyBonus>> days) : m_days(std::move(days)) {}

    bool Obtained() const override { return m_obtained; }
    void SetObtained(bool obtained) override { m_obtained = obtained; }
    const std::vector<engine::Ref<IUIDailyBonus>>& Days() const override { return m_days; }
    void SetIndex(int index) override;

private:
    bool m_obtained = false;
    std::vector<engine::Ref<IUIDailyBonus>> m_days;
};
}
