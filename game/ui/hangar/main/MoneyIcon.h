/*
 * Keeps the gold flag together with the two icons that it switches.
 */
#pragma once

#include "engine/scene/Component.h"

namespace KV
{
/// Shows either gold or silver.
class MoneyIcon final : public engine::Component
{
public:
    bool IsGold() const { return m_isGold; }
    void SetIsGold(bool isGold);
    void SetState();

    void Fields(engine::FieldList& fields) override;
    // Applies the flag's first value, which SetIsGold would ignore as unchanged.
    void StepStart() override { SetState(); }

private:
    engine::Ref<engine::SceneObject> m_goGoldIcon;   // either may be missing
    engine::Ref<engine::SceneObject> m_goSilverIcon;
    bool m_isGold = false;
};
}
