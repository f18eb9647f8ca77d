#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/base/Value.h"
#include "game/interfaces/settings/GameSettingsParameter.h"
#include "game/interfaces/settings/SettingType.h"
#include "game/interfaces/settings/SettingsTab.h"
#include "game/ui/framework/core/VNController.h"

namespace engine
{
class Sprite;
}

namespace KV
{
class IGameData;
class SettingsLine;

/// A page of the settings. It makes one line for each option of its tab, and raises SettingsChanged for every change.
class PanelSettings : public VNController
{
public:
    const std::vector<engine::Ref<SettingsLine>>& Lines() const { return m_lines; }
    engine::Ref<SettingsLine> LineOf(GameSettingsParameter type) const;   // or none

    /// Shows the present values. `first`: the page has just opened.
    virtual void FillData(bool first);

    // Callbacks of the lines
    virtual void Button(GameSettingsParameter type);
    virtual void PickerClick(GameSettingsParameter type, int pickerValue) { RaiseChange(type, pickerValue); }
    virtual void SliderChanged(GameSettingsParameter type, float value) { RaiseChange(type, value); }
    virtual void Toggle(GameSettingsParameter type, bool selected) { RaiseChange(type, selected); }
    virtual void Input(GameSettingsParameter type, const std::string& text) { RaiseChange(type, text); }
    virtual void PickerCycled(GameSettingsParameter type, int value) { RaiseChange(type, value); }

    void Fields(engine::FieldList& fields) override;
    /// Takes the IOptions whose values it shows.
    void OnSetup(KELParams& param) override;
    void OnViewOpen() override;
    void KELEventHandler(KELEvent event, KELParams& param) override;

protected:
    void RaiseChange(GameSettingsParameter type, const engine::Value& value) const;
    static void ShowToggle(SettingsLine& line, bool isOn);

    engine::Ref<IOptions> m_shownOptions;

private:
    /// The layout state while lines are added.
    struct Rows
    {
        int shorts = 0, halves = 0, triples = 0;
        float share = 0;
    };

    SettingsTab ShownTab() const;
    bool IsBattleMain() const;
    float Interval() const { return float(m_lineHeight + m_lineSpacing); }
    void CreateLines();
    SettingsLine& AddLine(GameSettingsParameter type, SettingType kind);
    void PlaceLine(SettingsLine& line, Rows& rows) const;
    void AddControl(SettingsLine& line);
    void AddToggles(SettingsLine& line);

    SettingsTab m_tab = SettingsTab::Main;
    std::vector<engine::Ref<engine::Sprite>> m_toggles;   // the icons of a line with several toggles
    bool m_isMain = false;
    engine::Ref<engine::SceneObject> m_content;   // scrolls; without it the lines stand on the page itself
    int m_lineHeight = 120;
    int m_lineSpacing = 10;

    engine::OrderedMap<GameSettingsParameter, SettingType> m_elements;
    std::vector<engine::Ref<SettingsLine>> m_lines;
    engine::Injected<IGameData> m_gameData;
};
}
