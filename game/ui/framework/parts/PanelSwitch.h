#pragma once

#include "engine/base/maths/Math.h"
#include "engine/base/objects/Action.h"
#include "engine/scene/Component.h"

namespace engine
{
class SceneObject;
class SoundClip;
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

/// The part of a switch that other switches may hide.
struct AdvancedPanelOpts
{
    engine::Ref<engine::SceneObject> panel;

    void Fields(engine::FieldList& fields);
};

/// The stored look of a switch's next or previous button. The switch itself never changes its buttons.
struct PanelButton
{
    bool useColorsForStateControl = false;
    engine::Colour colorEnabled{1, 1, 1, 1};
    engine::Colour colorDisabled{1, 1, 1, 50 / 255.f};

    void SetEnabled(bool flag) {}
    void Fields(engine::FieldList& fields);
};

/// Steps through a sequence of panels, without wrapping around.
class PanelSwitch final : public engine::Component
{
public:
    /// Builds the list of shown panels and selects the initial one. Later calls do nothing.
    void PanelsInit();
    const PanelOpts& CurrentPanel();
    void ButtonNextClicked();
    void ButtonPreviousClicked();
    void SwitchTo(const std::string& key);
    void Hide(const std::string& key);
    void SetLabelForKey(const std::string& key, const std::string& label);
    void SetSecondLabelForKey(const std::string& key, const std::string& label);

    /// Raised with the new panel's position among the shown panels, and its key.
    engine::Action<int, std::string>& OnPanelChanged() { return m_onPanelChanged; }

    // For the template's pointer and layout events. The switch doesn't page by swiping.
    void OnDown() { m_wasSwipe = false; }
    void OnUp() { m_wasSwipe = false; }
    void OnReshaped(engine::Vec3 dMin, engine::Vec3 dMax) {}

    void Fields(engine::FieldList& fields) override;
    void StepCreate() override { PanelsInit(); }

private:
    void Change(int place);
    void BeforePanelChange();
    void AfterPanelChanged();
    PanelOpts* Find(const std::string& key);
    bool HidesNow(const engine::Ref<engine::SceneObject>& object);

    PanelButton m_buttonNext;
    PanelButton m_buttonPrevious;
    engine::Ref<engine::SoundClip> m_clickSound;   // stored only
    bool m_inverseSwipe = false;   // stored only
    std::vector<PanelOpts> m_panels;
    int m_initialPanelIndex = 0;
    AdvancedPanelOpts m_advancedPanel;
    bool m_isAdvancedPanelHided = false;
    bool m_isPanelsInit = false;
    bool m_wasSwipe = false;
    std::vector<int> m_showPanels;   // indices of the panels that aren't hidden
    int m_currentPanel = 0;   // a position in m_showPanels
    engine::Action<int, std::string> m_onPanelChanged;
};
}
