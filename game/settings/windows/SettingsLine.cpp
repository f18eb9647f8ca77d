/*
 * Links a control to its page: it finds the PanelSettings above it and calls the matching callback
 * with its own option. Controls therefore need no knowledge of which option they show. SetOption
 * must run before any of them reports a change, or the page gets None as the option.
 */
#include "game/settings/windows/SettingsLine.h"

#include "engine/base/objects/Creatable.h"
#include "engine/scene/SceneObject.h"
#include "game/interfaces/ui/KELAnimationEvent.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELViewEvent.h"
#include "game/settings/windows/PanelSettings.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(SettingsLine)

void SettingsLine::SetOption(GameSettingsParameter type, SettingType itemType)
{
    m_type = type;
    m_itemType = itemType;
}

// The result is dereferenced at once, so a control outside a line can't be used here.
SettingsLine& SettingsLine::Of(const KELController& control) { return *control.Here().GetAbove<SettingsLine>(); }

PanelSettings& SettingsLine::Page() const { return *Here().GetAbove<PanelSettings>(); }

// MouseIn has to leave the ignored events for OnViewMouseIn to select the line under the pointer.
void SettingsLine::Init() { std::erase(IgnoreEvents(), KELViewEvent::MouseIn); }

void SettingsLine::OnViewMouseIn() { View().Select(); }

void SettingsLine::PickerClick(int pickerValue) { Page().PickerClick(m_type, pickerValue); }
void SettingsLine::SliderChanged(float value) { Page().SliderChanged(m_type, value); }
void SettingsLine::PickerCycled(int value) { Page().PickerCycled(m_type, value); }
void SettingsLine::Input(const std::string& value) { Page().Input(m_type, value); }

/// A toggle's view changes its state after this click, so the new value is the opposite of its state.
void SettingsLine::OnChildClick(const KELViewEventArgs& e)
{
    constexpr float switchingTime = 0.2f;
    if (e.Item() == KELItem::Button)
        return Page().Button(m_type);
    if (e.Item() != KELItem::Toggle)
        return;
    Page().Toggle(m_type, !e.Sender().IsSelected());
    // The click may switch either way, so both animations get the same time.
    e.Sender().SetAnimationTime(KELAnimationEvent::Select, switchingTime);
    e.Sender().SetAnimationTime(KELAnimationEvent::Deselect, switchingTime);
}
}
