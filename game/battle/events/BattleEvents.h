#pragma once

#include "game/interfaces/battle/events/BattleEvent.h"

// The battle events that only the game server reads. Beside each stands what its Init reads after the unit id.

namespace KV
{
class CaptureBattleEvent final : public BattleEvent   // float share, buff id
{
public:
    void Init(const engine::ValueList& parameters) override;
};

class DefendBattleEvent final : public BattleEvent   // float share
{
public:
    void Init(const engine::ValueList& parameters) override;
};

class SetUnitBattleEvent final : public BattleEvent   // the next vehicle's id, team
{
public:
    void Init(const engine::ValueList& parameters) override;
};

class KillBattleEvent final : public BattleEvent   // the victim's unit id, damage
{
public:
    void Init(const engine::ValueList& parameters) override;
};

class TeamChangeBattleEvent final : public BattleEvent   // new team, old team
{
public:
    void Init(const engine::ValueList& parameters) override;
};

class MasterChange final : public BattleEvent   // no unit id: this client's factors by name, its scores, a text
{
public:
    void Init(const engine::ValueList& parameters) override;
};

class DistanceBattleEvent final : public BattleEvent
{
};

class DeathBattleEvent final : public BattleEvent
{
};

class DetectionBattleEvent final : public BattleEvent
{
};
}
