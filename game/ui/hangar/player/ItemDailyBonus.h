#pragma once

#include "game/ui/framework/core/VNController.h"

namespace KV
{
class IUIDailyBonus;

/// One day of the daily bonus. Only today's button can be pressed.
class ItemDailyBonus final : public VNController
{
public:
    VNController& Button() const { return *m_button; }
    void UpdateUI();

    void Fields(engine::FieldList& fields) override;
    void OnSetup(KELParams& param) override;

private:
    struct Animation;

    engine::Ref<VNController> m_button;
    engine::Ref<IUIDailyBonus> m_content;
};
}
