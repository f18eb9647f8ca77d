/*
 * Keeps one current panel and switches scene objects on and off as it changes. PanelsInit lists
 * the indices of the panels that aren't hidden in m_showPanels, and m_currentPanel is a position
 * in that list, not an index into m_panels. A change first shows what the old panel hid, then
 * moves the position, then hides the new panel's objects and raises the event. Switches can also
 * hide each other's advanced panel, so both sides check for the other before they show it again.
 */
#include "game/ui/framework/parts/PanelSwitch.h"

#include "engine/audio/SoundClip.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "game/core/tools/SceneTools.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(PanelSwitch)

void PanelOpts::Fields(FieldList& fields)
{
    fields("key", key)("plainLabel", plainLabel)("localeLabelKey", localeLabelKey)("secondLabel", secondLabel);
    fields("hideOnOpen", hideOnOpen)("hideAdvancedPanelsOnOpen", hideAdvancedPanelsOnOpen)("isHided", isHided);
}

void AdvancedPanelOpts::Fields(FieldList& fields) { fields("panel", panel); }

void PanelButton::Fields(FieldList& fields)
{
    fields("useColorsForStateControl", useColorsForStateControl);
    fields("colorEnabled", colorEnabled)("colorDisabled", colorDisabled);
}

void PanelSwitch::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("panels", m_panels)("initialPanelIndex", m_initialPanelIndex)("advancedPanel", m_advancedPanel);
    fields("buttonNext", m_buttonNext)("buttonPrevious", m_buttonPrevious);
    fields("clickSound", m_clickSound)("inverseSwipe", m_inverseSwipe)("panelChanged", m_onPanelChanged);
    fields.Operation("OnDown", this, &PanelSwitch::OnDown).Operation("OnUp", this, &PanelSwitch::OnUp);
    fields.Operation("ButtonNextClicked", this, &PanelSwitch::ButtonNextClicked);
    fields.Operation("ButtonPreviousClicked", this, &PanelSwitch::ButtonPreviousClicked);
}

// Initialises first, so it also works before StepCreate has run. It throws if no panel is shown.
const PanelOpts& PanelSwitch::CurrentPanel()
{
    PanelsInit();
    return m_panels.at(m_showPanels.at(m_currentPanel));
}

void PanelSwitch::PanelsInit()
{
    if (std::exchange(m_isPanelsInit, true))
        return;
    for (int i = 0; i < int(m_panels.size()); ++i)
        if (!m_panels[i].isHided)
        {
            // The initial index counts hidden panels too: with panel 0 hidden, index 2 becomes
            // position 1. If the initial panel is itself hidden, the position stays 0.
            if (i == m_initialPanelIndex)
                m_currentPanel = int(m_showPanels.size());
            m_showPanels.push_back(i);
        }
}

void PanelSwitch::ButtonNextClicked()
{
    if (m_currentPanel + 1 < int(m_showPanels.size()))
        Change(m_currentPanel + 1);
}

void PanelSwitch::ButtonPreviousClicked()
{
    if (m_currentPanel > 0)
        Change(m_currentPanel - 1);
}

void PanelSwitch::SwitchTo(const std::string& key)
{
    // Only shown panels are searched, so the key of a hidden panel does nothing, like an unknown
    // one. The key of the current panel still runs a full change and raises the event.
    auto place = std::ranges::find_if(m_showPanels, [&](int panel) { return m_panels[panel].key == key; });
    if (place != m_showPanels.end())
        Change(int(place - m_showPanels.begin()));
}

/// Hiding the current panel makes the next one current, or the previous one at the end of the list.
void PanelSwitch::Hide(const std::string& key)
{
    PanelOpts* panel = Find(key);
    // The last shown panel can't be hidden, so there is a current one left.
    if (!panel || panel->isHided || m_showPanels.size() < 2)
        return;
    panel->isHided = true;
    int place = int(std::ranges::find(m_showPanels, int(panel - m_panels.data())) - m_showPanels.begin());
    bool isCurrent = place == m_currentPanel;
    // Has to run while m_currentPanel still refers to the panel being hidden, or the objects of
    // another panel would be shown.
    if (isCurrent)
        BeforePanelChange();
    m_showPanels.erase(m_showPanels.begin() + place);
    // Erasing an earlier entry shifts the current panel down: from position 2 to 1 when place 0
    // goes. Erasing the current one leaves the position on its successor, and the limit below
    // steps back if there is none.
    if (place < m_currentPanel)
        --m_currentPanel;
    m_currentPanel = std::min(m_currentPanel, int(m_showPanels.size()) - 1);
    if (isCurrent)
        AfterPanelChanged();
}

void PanelSwitch::SetLabelForKey(const std::string& key, const std::string& label)
{
    if (PanelOpts* panel = Find(key))
        panel->plainLabel = label;
}

void PanelSwitch::SetSecondLabelForKey(const std::string& key, const std::string& label)
{
    if (PanelOpts* panel = Find(key))
        panel->secondLabel = label;
}

// Searches hidden panels as well, so their labels can be set too. The pointer leads into m_panels
// and holds only until that vector is resized.
PanelOpts* PanelSwitch::Find(const std::string& key)
{
    auto found = std::ranges::find(m_panels, key, &PanelOpts::key);
    return found == m_panels.end() ? nullptr : &*found;
}

// The callers make sure that place is a valid position in m_showPanels.
void PanelSwitch::Change(int place)
{
    BeforePanelChange();
    m_currentPanel = place;
    AfterPanelChanged();
}

void PanelSwitch::BeforePanelChange()
{
    // If the object is this switch's own advanced panel and another switch is hiding it, it stays
    // hidden.
    for (const Ref<SceneObject>& object : CurrentPanel().hideOnOpen)
        if (object && !(m_isAdvancedPanelHided && object == m_advancedPanel.panel))
            object->SetActive(true);
    for (const Ref<PanelSwitch>& other : CurrentPanel().hideAdvancedPanelsOnOpen)
        if (other)
        {
            // The flag is cleared even if the panel stays hidden because the other switch's
            // current panel hides it too; that switch can then show it on its own next change.
            other->m_isAdvancedPanelHided = false;
            if (other->m_advancedPanel.panel && !other->HidesNow(other->m_advancedPanel.panel))
                other->m_advancedPanel.panel->SetActive(true);
        }
}

void PanelSwitch::AfterPanelChanged()
{
    SetObjectsActivity(CurrentPanel().hideOnOpen, false);
    for (const Ref<PanelSwitch>& other : CurrentPanel().hideAdvancedPanelsOnOpen)
        if (other)
        {
            // Tells the other switch not to show its advanced panel again when it changes its own
            // panel.
            other->m_isAdvancedPanelHided = true;
            if (other->m_advancedPanel.panel)
                other->m_advancedPanel.panel->SetActive(false);
        }
    // Raised last, so listeners find the new panel current and its objects already hidden.
    m_onPanelChanged(m_currentPanel, CurrentPanel().key);
}

bool PanelSwitch::HidesNow(const Ref<SceneObject>& object)
{
    return std::ranges::find(CurrentPanel().hideOnOpen, object) != CurrentPanel().hideOnOpen.end();
}
}
