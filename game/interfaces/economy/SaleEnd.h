#pragma once

#include "game/core/json/Extract.h"
#include "game/interfaces/data/GameData.h"

namespace KV
{
/// When a sale of the game server ends. After one that "renews" each "day" or "week" the next begins at once, so a game
/// that runs on offers what a new start would.
class SaleEnd
{
public:
    SaleEnd(int64_t time = 0) : m_time(time) {}
    explicit SaleEnd(const engine::Json& sale) : m_time(ExtractOrDefault(sale, "endTime", int64_t(0)))
    {
        constexpr int64_t day = 86'400;
        const std::string renews = ExtractOrDefault(sale, "renews", "");
        m_period = renews == "day" ? day : renews == "week" ? 7 * day : 0;
    }

    /// The end of the sale that runs now, in Unix seconds.
    int64_t Time() const
    {
        const int64_t over = int64_t(GameData::CorrectedCurrentTimeStamp()) - m_time;
        return m_period == 0 || over < 0 ? m_time : m_time + (over / m_period + 1) * m_period;
    }

private:
    int64_t m_time;
    int64_t m_period = 0;   // s; 0: it doesn't renew
};
}
