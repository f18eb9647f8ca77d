#pragma once

#include "game/ui/framework/core/VNController.h"

namespace KV
{
class IUIDailyBonus;
class IUIParameter;

/// One day of the daily bonus. Only today's button can be pressed.
class ItemDailyBonus final : public VNController
{
public:
    VNController& Button() const { return *m_button; }
    void UpdateUI();
    /// Lists the changes of a bonus that is a buff. The shipped days pay money and have none.
    void SetParameters(const std::vector<engine::Ref<IUIParameter>>& parameters);

    void Fields(engine::FieldList& fields) override;
    void OnSetup(KELParams& param) override;

private:
    struct Animation;

    engine::Ref<VNController> m_button;
    engine::Ref<IUIDailyBonus> m_content;

    engine::Ref<VNController> m_parametersParent;
    engine::Ref<engine::Template> m_parameterRow;
    float m_globalDelay = 0.2f;   // s before the first row opens
    float m_rowDelay = 0.1f;   // s from row to row
    std::vector<engine::Ref<KELController>> m_parameters;
};
}
