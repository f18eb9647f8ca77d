#pragma once

#include "engine/base/Action.h"
#include "engine/scene/Component.h"

namespace engine
{
class SceneObject;
}

namespace KV
{
class PanelSwitch;

/// What is seen while a panel is the current one: everything but what it hides.
struct PanelOpts
{
    std::string key;
    std::string plainLabel;
    std::string localeLabelKey;
    std::string secondLabel;
    std::vector<engine::Ref<engine::SceneObject>> hideOnOpen;
    std::vector<engine::Ref<PanelSwitch>> hideAdvancedPanelsOnOpen;   // of other switches
    bool isHided = false;   // is passed over

    void Fields(engine::FieldList& fields);
};

/// Steps through a sequence of panels, without wrapping around.
class PanelSwitch final : public engine::Component
{
public:
    const PanelOpts& CurrentPanel() const { return m_panels[m_showPanels[m_currentPanel]]; }
    void ButtonNextClicked();
    void ButtonPreviousClicked();
    void SwitchTo(const std::string& key);
    void Hide(const std::string& key);
    void SetLabelForKey(const std::string& key, const std::string& label);
    void SetSecondLabelForKey(const std::string& key, const std::string& label);

    /// The place among the panels that are not hidden, and the key.
    engine::Action<int, std::string>& OnPanelChanged() { return m_onPanelChanged; }

    void Fields(engine::FieldList& fields) override;
    void StepCreate() override;

private:
    void Change(int place);
    void BeforePanelChange();
    void AfterPanelChanged();
    PanelOpts* Find(const std::string& key);
    bool HidesNow(const engine::Ref<engine::SceneObject>& object) const;

    std::vector<PanelOpts> m_panels;
    int m_initialPanelIndex = 0;
    engine::Ref<engine::SceneObject> m_advancedPanel;   // other switches may hide it
    bool m_isAdvancedPanelHided = false;
    std::vector<int> m_showPanels;   // places of those that are not hidden
    int m_currentPanel = 0;   // a place in that list
    engine::Action<int, std::string> m_onPanelChanged;
};
}
