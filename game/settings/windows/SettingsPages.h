#pragma once

#include "game/interfaces/settings/GameSettingsParameter.h"
#include "game/settings/windows/PanelSettings.h"

namespace KV
{
class ItemBattleTankIndicatorHangar;
class SettingsLine;

/// The first page: name, server, sound, language and account.
class PanelSettingsMain final : public PanelSettings
{
public:
    void FillData(bool first) override;
    void Toggle(GameSettingsParameter type, bool selected) override;
    void Input(GameSettingsParameter type, const std::string& text) override;

private:
    void FillLine(SettingsLine& line);
    void FillLogin(KELController& control);
    void FillLanguage(KELController& control);
};

/// The second page: the quality of the picture, then full screen or, on a touch screen, the kind of steering stick.
class PanelSettingsGraphicsAndControlling final : public PanelSettings
{
public:
    void FillData(bool first) override;
    void Toggle(GameSettingsParameter type, bool selected) override;
    void PickerClick(GameSettingsParameter type, int pickerValue) override;
};

/// A page for the controls. The alternative touch layout switches the compact consumables bar on and locks its line.
class PanelSettingsControls final : public PanelSettings
{
public:
    void Toggle(GameSettingsParameter type, bool selected) override;
    void OnViewAnimationCompleted(KELController& controller, KELAnimationEvent event) override;

private:
    void AddictionSettingItem();

    engine::Ref<SettingsLine> m_line;   // the locked one
};

/// A page for the individual graphics settings. It is unavailable in battle.
class PanelSettingsGraphics final : public PanelSettings
{
public:
    void FillData(bool first) override;
    void PickerClick(GameSettingsParameter type, int pickerValue) override;
    void Init() override;
};

/// A page for the four volumes.
class PanelSettingsSound final : public PanelSettings
{
public:
    void FillData(bool first) override;
};

/// A page for the parts of the markers over vehicles, with a preview.
class PanelSettingsMarkers final : public PanelSettings
{
public:
    void FillData(bool first) override;
    void Toggle(GameSettingsParameter type, bool selected) override;

    void Fields(engine::FieldList& fields) override;
    void OnSetup(KELParams& param) override;
    void Init() override;

private:
    std::vector<engine::Ref<engine::SceneObject>> m_markers;
    engine::Ref<ItemBattleTankIndicatorHangar> m_indicators;
    engine::Ref<engine::SceneObject> m_image;   // holds the preview
};
}
