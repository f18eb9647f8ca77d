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

/// A panel, defined by the objects that are hidden while it is current.
struct PanelOpts
{
    std::string key;
    std::string plainLabel;
    std::string localeLabelKey;
    std::string secondLabel;
    std::vector<engine::Ref<engine::SceneObject>> hideOnOpen;
    std::vector<engine::Ref<PanelSwitch>> hideAdvancedPanelsOnOpen;   // switches whose advanced panel it hides
    bool isHided = false;   // left out of the paging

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

    /// Raised with the new panel's position among the shown panels, and its key.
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
    std::vector<int> m_showPanels;   // indices of the panels that aren't hidden
    int m_currentPanel = 0;   // a position in m_showPanels
    engine::Action<int, std::string> m_onPanelChanged;
};
}
