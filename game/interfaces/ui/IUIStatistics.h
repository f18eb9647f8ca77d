/*
 * Describes one player to the statistics window: identity, level, rank, clan and friendship, plus
 * two lists of stat items. SetIsFriend is the only setter, so the friend flag can change while the
 * same object stays on show.
 */
#pragma once

#include "engine/base/objects/Object.h"

namespace engine
{
class Sprite;
}

namespace KV
{
class Clamper;
class IUIStatItem;

/// A player's career, as the statistics window shows it.
class IUIStatistics
{
public:
    virtual ~IUIStatistics() = default;

    virtual std::string Name() const = 0;
    virtual engine::Ref<engine::Sprite> Sprite() const = 0;
    virtual int Rating() const = 0;   // the player's level
    virtual int Rank() const = 0;
    virtual int Time() const = 0;
    virtual engine::Ref<Clamper> Exp() const = 0;   // experience within the current level
    virtual std::string RankStr() const = 0;
    // This list and the next are returned by reference and live no longer than this object; copy
    // them to keep them.
    virtual const std::vector<engine::Ref<IUIStatItem>>& StatisticItemsTop() const = 0;
    virtual const std::vector<engine::Ref<IUIStatItem>>& StatisticItemsLines() const = 0;
    virtual int Chevron() const = 0;
    virtual bool Me() const = 0;
    virtual bool IsOnline() const = 0;
    virtual bool IsFriend() const = 0;
    virtual void SetIsFriend(bool isFriend) = 0;
    virtual int ID() const = 0;
    virtual bool HasClan() const = 0;
};
}
