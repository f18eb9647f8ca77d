/*
 * Adapts the common settings page to single tabs: how lines are filled, and how control values are
 * converted before they are raised. FillData overrides mostly look lines up by option and replace
 * the base version, so a line they don't name keeps its look. The values come from m_shownOptions,
 * which the base OnSetup stores, and changes go back as SettingsChanged events. Some pages also
 * keep related lines or a preview in step with a toggle.
 */
#include "game/settings/windows/SettingsPages.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Sprite.h"
#include "game/core/values/CurrencyValue.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/settings/IOptions.h"
#include "game/interfaces/settings/QualitySettingLevel.h"
#include "game/interfaces/settings/SettingsTab.h"
#include "game/interfaces/ui/ILocalization.h"
#include "game/interfaces/ui/KELAnimationEvent.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELViewEvent.h"
#include "game/interfaces/ui/SystemLanguage.h"
#include "game/settings/windows/SettingsLine.h"
#include "game/ui/battle/markers/ItemBattleTankIndicatorHangar.h"
#include "game/ui/framework/pages/NIMBOManager.h"
#include "game/ui/framework/views/KELView.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(PanelSettingsMain)
ENGINE_CLASS(PanelSettingsGraphicsAndControlling)
ENGINE_CLASS(PanelSettingsControls)
ENGINE_CLASS(PanelSettingsGraphics)
ENGINE_CLASS(PanelSettingsSound)
ENGINE_CLASS(PanelSettingsMarkers)

// Main

void PanelSettingsMain::FillData(bool)
{
    for (const Ref<SettingsLine>& line : Lines())
        FillLine(*line);
}

void PanelSettingsMain::FillLine(SettingsLine& line)
{
    KELController& control = line.Item();
    // The option decides how a line is filled, not the kind of its control. Hangar options have no
    // line during a battle, so their cases don't occur then.
    switch (line.Type())
    {
    case GameSettingsParameter::Login:
        return FillLogin(control);
    case GameSettingsParameter::Language:
        return FillLanguage(control);
    case GameSettingsParameter::Account:
        return control.View().SetWidget("Text", "UI_OpenAccount");
    case GameSettingsParameter::Social:
        return control.View().SetWidget("Text", "UI_SaveAccount");
    case GameSettingsParameter::Server:
        control.View().SetWidget("TextC", m_shownOptions->PlayerID());
        return control.View().SetWidget("Text", m_profile->Region());
    case GameSettingsParameter::Notifications:
        return ShowToggle(line, m_shownOptions->Notifications());
    case GameSettingsParameter::MusicVolume:
    case GameSettingsParameter::EffectsVolume:
        return control.Setup({m_shownOptions->GetSoundVolume(line.Type())});
    default:
        return;
    }
}

void PanelSettingsMain::FillLogin(KELController& control)
{
    // SettingsInput reads the strings by position: the name first, then the caption's key.
    Ref<KELParams> param = KELParams::New({m_shownOptions->PlayerName(), "UI_ChangeNick"});
    // A missing or zero price is left out, so that SettingsInput shows the plain caption without
    // an icon.
    if (Ref<CurrencyValue> price = m_shownOptions->ChangeNickPrice(); price && price->AmountDouble() != 0)
        param->Add({price});
    control.Setup(*param);
}

void PanelSettingsMain::FillLanguage(KELController& control)
{
    std::vector<std::string> names;
    for (SystemLanguage language : m_localization->AvailableLanguages())
        names.push_back(NameOf(language));
    // Names and index are handed over together, so LanguageIndex() has to count in the order of
    // AvailableLanguages().
    control.Setup({names, "UI_Opt_Language", m_shownOptions->LanguageIndex()});
}

/// The change is raised twice: listeners that come before the options then see the new value the second time.
void PanelSettingsMain::Toggle(GameSettingsParameter type, bool selected)
{
    PanelSettings::Toggle(type, selected);
    RaiseChange(type, selected);
}

void PanelSettingsMain::Input(GameSettingsParameter type, const std::string& text)
{
    // The tab is fixed at Main here, while RaiseChange would take it from the view's index.
    KELGUI::Event(KELEvent::SettingsChanged, {SettingsTab::Main, type, text});
}

// Picture and controls

/// The blank fourth entry is selected while the player has custom quality settings.
void PanelSettingsGraphicsAndControlling::FillData(bool)
{
    const std::vector<std::string> levels{"UI_High", "UI_Medium", "UI_Low", "~"};
    if (Ref<SettingsLine> quality = LineOf(GameSettingsParameter::Quality))
        quality->Item().Setup(
            {int(levels.size()), int(QualitySettingLevel::High) - m_shownOptions->VisualGraphicsQuality(), levels});
    if (Ref<SettingsLine> screen = LineOf(GameSettingsParameter::FullScreen))
        ShowToggle(*screen, m_shownOptions->FullScreen());
    if (Ref<SettingsLine> stick = LineOf(GameSettingsParameter::FloatingJoystickMove))
        ShowToggle(*stick, m_shownOptions->FloatingJoystickMove());
}

void PanelSettingsGraphicsAndControlling::Toggle(GameSettingsParameter type, bool selected)
{
    if (type == GameSettingsParameter::FullScreen)
        return Button(type);   // each change switches to the other mode, whatever its value
    PanelSettings::Toggle(type, selected);
    RaiseChange(type, selected);
}

void PanelSettingsGraphicsAndControlling::PickerClick(GameSettingsParameter type, int pickerValue)
{
    if (type == GameSettingsParameter::Quality)
        RaiseChange(type, pickerValue - 1);
}

// Controls

void PanelSettingsControls::Toggle(GameSettingsParameter type, bool selected)
{
    PanelSettings::Toggle(type, selected);
    // CompactConsumables follows this option: switching it on also selects and locks that line,
    // and switching it off deselects and unlocks it. Turning it on raises AlterMobileControl,
    // CompactConsumables, then AlterMobileControl again, all with true.
    if (type == GameSettingsParameter::AlterMobileControl)
    {
        if (selected)
            m_line = LineOf(GameSettingsParameter::CompactConsumables);
        // When switching off, this is the line remembered from an earlier switch or from the
        // opening. Null means that there is nothing to unlock.
        if (m_line)
        {
            ShowToggle(*m_line, selected);
            m_line->View().Perform(selected ? KELViewEvent::Disable : KELViewEvent::Enable);
            RaiseChange(GameSettingsParameter::CompactConsumables, selected);
        }
    }
    RaiseChange(type, selected);
}

void PanelSettingsControls::OnViewAnimationCompleted(KELController&, KELAnimationEvent event)
{
    if (event == KELAnimationEvent::Open)
        AddictionSettingItem();
}

// Toggle locks the dependent line only on a click, so a page that opens with the option already on
// needs this to lock it. Keeping the line in m_line lets a later click unlock it.
void PanelSettingsControls::AddictionSettingItem()
{
    if (!LineOf(GameSettingsParameter::AlterMobileControl) ||
        m_shownOptions->GetParameter(GameSettingsParameter::AlterMobileControl) != 1)
        return;
    m_line = LineOf(GameSettingsParameter::CompactConsumables);
    if (m_line)
        m_line->View().Disable();
}

// Individual graphics settings

void PanelSettingsGraphics::Init()
{
    // The individual graphics settings can't be used during a battle.
    if (NIMBOManager::IsBattle())
        View().Disable();
}

void PanelSettingsGraphics::FillData(bool)
{
    const std::vector<std::string> levels{"UI_High", "UI_Medium", "UI_Low"};
    if (Ref<SettingsLine> quality = LineOf(GameSettingsParameter::Quality))
        quality->Item().Setup({int(levels.size()), 1 - m_shownOptions->VisualGraphicsQuality(), levels});
}

void PanelSettingsGraphics::PickerClick(GameSettingsParameter type, int pickerValue)
{
    const bool countsFromMinusOne = type == GameSettingsParameter::Quality || type == GameSettingsParameter::PostProc;
    // Options count from different starts. Picker value 2 is raised as 3 for Textures, as 1 for
    // Quality and PostProc, and as 2 for the others.
    RaiseChange(type, pickerValue + (type == GameSettingsParameter::Textures ? 1 : countsFromMinusOne ? -1 : 0));
}

// Sound

void PanelSettingsSound::FillData(bool)
{
    constexpr GameSettingsParameter volumes[] = {GameSettingsParameter::MasterVolume,
        GameSettingsParameter::EffectsVolume, GameSettingsParameter::MusicVolume, GameSettingsParameter::SpeechVolume};
    // Volumes are matched to lines by place and not by type, so the tab must list its lines in the
    // order above, or a slider shows another volume. The smaller count ends the loop, so a shorter
    // page is fine and extra lines stay as they are.
    for (size_t place = 0; place < std::min(Lines().size(), std::size(volumes)); ++place)
        Lines()[place]->Item().Setup({m_shownOptions->GetSoundVolume(volumes[place])});
}

// Markers

void PanelSettingsMarkers::Fields(FieldList& fields)
{
    PanelSettings::Fields(fields);
    fields("markers", m_markers)("indicators", m_indicators)("image", m_image);
}

void PanelSettingsMarkers::OnSetup(KELParams& param)
{
    // The base call stores m_shownOptions, which FillData and Toggle hand to the indicators.
    PanelSettings::OnSetup(param);
    m_indicators->Init();
}

// The scale is multiplied in place, so a second call would apply the resolution scale twice.
void PanelSettingsMarkers::Init() { m_image->SetLocalScale(m_image->LocalScale() * KELGUI::ResolutionScale()); }

void PanelSettingsMarkers::FillData(bool first)
{
    m_indicators->ApplyOptions(m_shownOptions);
    // Later updates refresh just the indicators, and the lines keep the state the player gave
    // them.
    if (first)
        PanelSettings::FillData(first);
}

void PanelSettingsMarkers::Toggle(GameSettingsParameter type, bool selected)
{
    PanelSettings::Toggle(type, selected);
    // The change is raised first, so that the indicators read the options after listeners have
    // been told.
    m_indicators->ApplyOptions(m_shownOptions);
}
}
