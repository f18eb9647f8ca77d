#pragma once

#include "game/interfaces/ui/KELWindow.h"
#include "game/ui/framework/core/VNController.h"

namespace KV
{
class IUIParameter;
enum class Setting : int;

/// Base of the panels that list a vehicle's parameters: one row each, with name, value, change and a bar.
class ParameterPanel : public VNController
{
public:
    using Parameters = std::vector<engine::Ref<IUIParameter>>;

    /// Rows are reused by their position. Only the first fill lets them appear one after another.
    virtual void UpdateUI(const Parameters& parameters);
    /// The parameters that this panel shows, in the given order.
    Parameters ListParam(const Parameters& parameters) const;
    const std::vector<engine::Ref<KELController>>& Rows() const { return m_items; }

    void KELEventHandler(KELEvent event, KELParams& param) override;
    /// A list of parameters, and the window that holds the panel.
    void OnSetup(KELParams& param) override;
    void Fields(engine::FieldList& fields) override;

protected:
    /// Returns whether the panel leaves this parameter out.
    virtual bool IsNegativeParam(Setting parameter) const = 0;
    virtual engine::Ref<KELController> AddRow(int index) = 0;
    virtual void ShowRow(KELView& row, const IUIParameter& parameter);
    virtual KELAnimationEvent PreviewAnimation(bool isPreview) const = 0;

    KELWindow m_parentWindow = KELWindow::Background;

private:
    std::string ValueText(float value) const;

    float m_globalDelay = 1;   // s before the rows of the first fill open
    bool m_percent = false;   // values are fractions
    float m_floatDigitals = 2;   // unused: values always have one decimal
    bool m_firstSet = true;
    std::vector<engine::Ref<KELController>> m_items;
};
}
