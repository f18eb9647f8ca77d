#pragma once

#include "game/interfaces/bots/IAttackTacticsChecker.h"

namespace KV
{
/// Draws one of the bound tactics by their chances, which should add up to 100 at most.
class AttackTacticsChecker final : public engine::Object, public virtual IAttackTacticsChecker
{
public:
    explicit AttackTacticsChecker(std::vector<engine::Ref<IAttackTactic>> tactics) : m_tactics(std::move(tactics)) {}

    engine::Ref<IAttackTactic> GetTactic() override;

private:
    std::vector<engine::Ref<IAttackTactic>> m_tactics;
};

class AttackTacticsCheckerFake final : public engine::Object, public virtual IAttackTacticsChecker
{
public:
    engine::Ref<IAttackTactic> GetTactic() override { return {}; }
};
}
