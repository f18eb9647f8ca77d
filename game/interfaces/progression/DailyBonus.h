/*
 * Holds one day of the calendar. Its number and currency have no setters and are settled by the
 * constructor, while the completed and current flags start as false and are set from outside. The
 * parts of the item interface that a day doesn't need get fixed answers.
 */
#pragma once

#include "game/interfaces/progression/IUIDailyBonus.h"

namespace engine
{
class Json;
}

namespace KV
{
/// A day of the daily bonus as the options list it.
class DailyBonus final : public engine::Object, public virtual IUIDailyBonus
{
public:
    explicit DailyBonus(const engine::Json& entry);

    int ID() const override { return m_id; }   // number of the day, from 1
    std::string Name() const override { return ""; }
    engine::Ref<engine::Sprite> Sprite() const override;
    // The enum is based on int, so it can hold -1 without a named value for it. The state of a day
    // is told by Completed() and Current() instead.
    KV::Status Status() const override { return KV::Status(-1); }
    bool Completed() const override { return m_completed; }
    void SetCompleted(bool completed) override { m_completed = completed; }
    bool Current() const override { return m_current; }
    void SetCurrent(bool current) override { m_current = current; }
    int Time() const override { return 0; }
    std::vector<engine::Ref<IUIParameter>> UIParameters() const override;
    engine::Ref<CurrencyValue> Currency() const override { return m_currency; }
    std::string Description() const override;

private:
    bool m_completed = false;
    bool m_current = false;
    int m_id = 0;
    engine::Ref<CurrencyValue> m_currency;
};
}
