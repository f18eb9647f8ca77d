/*
 * Hands out the list of ranks by reference, so it must not outlive this object.
 */
#pragma once

#include "engine/base/objects/Object.h"

namespace KV
{
class IUIRankInfo;

/// All ranks.
class IUIRanksInfo
{
public:
    virtual ~IUIRanksInfo() = default;

    virtual const std::vector<engine::Ref<IUIRankInfo>>& Items() const = 0;
};
}
