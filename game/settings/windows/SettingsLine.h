#pragma once

#include "game/interfaces/settings/GameSettingsParameter.h"
#include "game/interfaces/settings/SettingType.h"
#include "game/ui/framework/core/VNController.h"

namespace KV
{
class PanelSettings;

/// One line of a settings page. It holds one control and reports the control's changes to the page.
class SettingsLine final : public VNController
{
public:
    GameSettingsParameter Type() const { return m_type; }
    SettingType ItemType() const { return m_itemType; }
    void SetOption(GameSettingsParameter type, SettingType itemType);
    KELController& Item() const { return *m_item; }
    void SetItem(const engine::Ref<KELController>& item) { m_item = item; }

    /// The line that a control stands in.
    static SettingsLine& Of(const KELController& control);
    void PickerClick(int pickerValue);
    void SliderChanged(float value);
    void PickerCycled(int value);
    void Input(const std::string& value);

    void Init() override;
    void OnViewMouseIn() override;
    void OnChildMouseIn(const KELViewEventArgs& e) override { OnViewMouseIn(); }
    void OnChildClick(const KELViewEventArgs& e) override;

private:
    PanelSettings& Page() const;

    GameSettingsParameter m_type = GameSettingsParameter::None;
    SettingType m_itemType = SettingType::Button;
    engine::Ref<KELController> m_item;
};
}
