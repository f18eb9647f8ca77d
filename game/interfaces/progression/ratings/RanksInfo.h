/*
 * Wraps a finished list of ranks, taken over by move. It has no way to add or replace ranks later,
 * so the list must be complete beforehand.
 */
#pragma once

#include "game/interfaces/progression/ratings/IUIRanksInfo.h"

namespace KV
{
class RanksInfo final : public engine::Object, public virtual IUIRanksInfo
{
public:
    explicit RanksInfo(std::vector<engine::Ref<IUIRankInfo>> items) : m_items(std::move(items)) {}

    const std::vector<engine::Ref<IUIRankInfo>>& Items() const override { return m_items; }

private:
    std::vector<engine::Ref<IUIRankInfo>> m_items;
};
}
