#pragma once

namespace KV
{
enum class BattleResult : int;

/// What the window at the end of a battle shows.
class IUIEndBattle
{
public:
    virtual ~IUIEndBattle() = default;

    virtual KV::BattleResult BattleResult() const = 0;
    virtual int Place() const = 0;
    virtual int Exp() const = 0;
    virtual int Kills() const = 0;
};
}
