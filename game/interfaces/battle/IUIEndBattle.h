#pragma once

namespace KV
{
enum class BattleResult : int;
enum class EndReason : int;

/// The damage of the own side and of its best rival.
struct DamageScore
{
    int own = 0;
    int rival = 0;
};

/// What the window at the end of a battle shows.
class IUIEndBattle
{
public:
    virtual ~IUIEndBattle() = default;

    virtual KV::BattleResult BattleResult() const = 0;
    virtual int Place() const = 0;
    virtual int Exp() const = 0;
    virtual int Kills() const = 0;
    virtual EndReason Reason() const = 0;
    virtual DamageScore DecidingDamage() const = 0;   // where that is the reason
};
}
