/*
 * Runs the windows across loader, hangar and battle. ManagerAwake makes the battle layout and Init
 * adds the input and finds the loading screen. LevelLoaded then resets the queue and the battle
 * flags for each new type of scene, while closing windows let the queue move on. Once a frame
 * StepLate settles whether the car or the windows receive the player's input.
 */
#include "game/ui/framework/pages/NIMBOManager.h"

#include "engine/base/App.h"
#include "engine/base/objects/Creatable.h"
#include "engine/input/Keyboard.h"
#include "engine/resources/Fields.h"
#include "engine/scene/World.h"
#include "engine/scene/inject/Services.h"
#include "engine/widgets/Font.h"
#include "game/core/bus/Message.h"
#include "game/interfaces/data/maps/IMapEntity.h"
#include "game/interfaces/settings/GameSettingsParameter.h"
#include "game/interfaces/settings/SettingsTab.h"
#include "game/interfaces/social/ISocialSettings.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELDebug.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/interfaces/vehicles/ControlsType.h"
#include "game/interfaces/vehicles/IInput.h"
#include "game/interfaces/vehicles/Input.h"
#include "game/ui/framework/core/KELResolutionParams.h"
#include "game/ui/framework/core/KeyRules.h"
#include "game/ui/framework/core/NIMBOInput.h"
#include "game/ui/framework/pages/ILoader3D.h"
#include "game/ui/framework/views/KELView.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(NIMBOManager)

using Source = KELDebug::Source;

void NIMBOManager::Fields(FieldList& fields)
{
    KELManager::Fields(fields);
    fields("dataTemplate", m_dataTemplate)("pcResolutionBattleOnly", m_pcResolutionBattleOnly);
    fields("baseFont", m_baseFont)("eastFont", m_eastFont)("lockedWindows", m_lockedWindows);
}

Ref<NIMBOManager> NIMBOManager::Instance() { return KELManager::Instance().As<NIMBOManager>(); }

bool NIMBOManager::IsGamepad()
{
    Ref<NIMBOManager> manager = Instance();
    // Callers may ask before there is a manager or an input service; the answer is then no.
    if (!manager || !manager->m_input)
        return false;
    // A forced gamepad counts even when another type of controls is selected.
    return manager->m_input->ControlsType() == ControlsType::Gamepad || manager->m_input->ForceGamepad();
}

bool NIMBOManager::IsTutorial()
{
    return KELGUI::WindowExists(KELWindow::Tutorial) || KELGUI::WindowExists(KELWindow::BattleTutorialTask);
}

bool NIMBOManager::MustChooseCar() { return HasControls(KELWindow::UnitSelection); }

void NIMBOManager::ManagerAwake()
{
    m_currentFont = m_baseFont;
    m_battleHud = Here().TheServices().Make<BattleHud>(*this);
}

void NIMBOManager::Init()
{
    m_inputManager = Here().Add<NIMBOInput>();   // a message box may come before the hangar does
    // Inactive objects are skipped, so this can stay empty, and OnResolutionChange checks for
    // that.
    m_animatedLoader = FindFirst<ILoader3D>(Inactive::Skip);
    const Ref<ISocialSettings> social = Here().TheServices().Find<ISocialSettings>();
    if (social && social->IsWebPlatform() && !m_input->IsMobile())
    {
        // The full-screen button of a browser build is kept out of the window stack, so no page hides it.
        Show(KELWindow::ScreenController);
        Unregister(KELWindow::ScreenController);
    }
    // With m_pcResolutionBattleOnly set, the scale is left alone here; BattleLoaded turns it on
    // and HangarLoaded off again.
    if (!m_pcResolutionBattleOnly && !m_input->IsMobile())
        m_ui->SetPCScale(true);
}

void NIMBOManager::OnResolutionChange(KELResolutionParams& param)
{
    KELManager::OnResolutionChange(param);
    if (param.clampedY && m_animatedLoader)
        m_animatedLoader->AdjustResolution(param.widthPercent);
}

/// Any click closes the player pop-up.
void NIMBOManager::OnChildClick(const KELViewEventArgs&)
{
    if (!WindowExists(KELWindow::PopupPlayer))
        return;
    const KELView& popup = GetWindowController(KELWindow::PopupPlayer)->View();
    // A pop-up in the middle of an animation is left alone, so a click while it opens does not cut
    // it short.
    if (popup.IsOpened() && !popup.IsAnimating())
        Hide({KELWindow::PopupPlayer});
}

/// In a development build the P key cycles through the languages.
void NIMBOManager::StepFrame()
{
    KELManager::StepFrame();
    // The text check keeps a P typed into an input field from changing the language.
    if (!App::IsDevelopment() || !Keyboard::Pressed(Key::P) || Keyboard::WantsText())
        return;
    constexpr int lastLanguage = 12;
    // Steps through 0 to 12, thirteen values, and starts again at 0 after 12.
    m_languageStep = m_languageStep < lastLanguage ? m_languageStep + 1 : 0;
    KELGUI::Event(KELEvent::SettingsChanged, {SettingsTab::Main, GameSettingsParameter::Language, m_languageStep});
}

/// Tells the input hub who has keyboard, gamepad and mouse from the next frame on.
void NIMBOManager::StepLate()
{
    const Controls controls = WhoHasControls();
    const bool carHasKeys = controls != Controls::Windows;
    // The exchange stores the new state and returns the old one, so the message goes out only on a
    // change. Moving between two states in which the car keeps the keys sends nothing.
    if (std::exchange(m_carHasKeys, carHasKeys) != carHasKeys)
        m_ui->Event(Message::BattleUnitControl, {carHasKeys});
    // These two ask for Car itself, a stricter test than carHasKeys, and are applied each frame
    // without a check for change.
    Korvane::Input::SwitchPadButtons(controls == Controls::Car);
    NIMBOTools::EnableCursor(controls != Controls::Car);
}

// Windows

void NIMBOManager::Show(KELWindow window)
{
    KELManager::Show({window});
    int bottomPanel = GetWindowSiblingIndex(KELWindow::PanelBot);   // the equipment is drawn below this panel
    // With the panel at index 5 the equipment is sent to 4. At 0 there is no lower place, so the
    // order is left alone.
    if (window == KELWindow::Equipment && bottomPanel > 0)
        SetWindowSiblingIndex(window, bottomPanel - 1);
}

void NIMBOManager::EnableOrShow(KELWindow window)
{
    // BattleHud opens its windows through this method, so a window listed in m_lockedWindows is
    // not opened by the battle layout.
    if (std::ranges::find(m_lockedWindows, window) == m_lockedWindows.end())
        KELManager::EnableOrShow(window);
}

void NIMBOManager::DisableWindow(KELWindow window)
{
    // The check lets callers name windows that were not created in this scene or on this device.
    if (WindowExists(window))
        GetWindowController(window)->View().Disable();
}

/// They are out of sight while one of the windows is open to which they lead.
void NIMBOManager::CoverSettings()
{
    const bool isCovered = WindowExists(KELWindow::Social) || WindowExists(KELWindow::PickServer);
    // Settings is deactivated, not closed, and returns at the first call that finds neither of the
    // two windows open.
    if (WindowExists(KELWindow::Settings))
        GetWindowController(KELWindow::Settings)->Here().SetActive(!isCovered);
}

/// A window without an Open animation has appeared as soon as it is created.
void NIMBOManager::OnWindowOpened(KELWindow window)
{
    KELManager::OnWindowOpened(window);
    // A window that has an Open animation is reported by OnWindowAnimated; without this test its
    // appearance would be announced twice.
    if (WindowExists(window) && !GetWindowController(window)->View().GetSet(KELAnimationEvent::Open))
        KELGUI::Event(KELEvent::WindowAppeared, {window});
}

void NIMBOManager::OnWindowAnimated(KELWindow window, KELAnimationEvent event)
{
    bool isSeen =
        event == KELAnimationEvent::Open || event == KELAnimationEvent::Enable || event == KELAnimationEvent::Actuate;
    if (isSeen)
        KELGUI::Event(KELEvent::WindowAppeared, {window});
    // WindowClosed also clears the current window, so it must be asked only for a Close event. It
    // lets the queue proceed only if this window was the current request and the hangar has
    // appeared.
    if (event == KELAnimationEvent::Close && m_queue.WindowClosed(window))
        ProceedLayoutQueue();
}

// Scenes

void NIMBOManager::LevelLoaded(IMapEntity& map)
{
    KV::MapType type = map.MapType();
    KELDebug::Log(Source::Temp, "LEVEL LOADED {0} {1}; previous: {2}", map.Name(), type, m_previousMapType);
    // Handling the same type again would reset the queue's flags and, in the hangar, close the
    // windows opened since.
    if (type == m_previousMapType)
        return KELDebug::Log(Source::Temp, "Ignoring same map type as previous {0}", type);
    m_previousMapType = type;
    // Any scene but the hangar counts as laid out and appeared at once, so requests there do not
    // wait for a hangar.
    m_queue.SceneLoaded(type == MapType::Hangar);

    if (type == MapType::Battle || type == MapType::Tutorial)
        BattleLoaded();
    else if (type == MapType::Loader)
        m_isBattle = false;
    else if (type == MapType::Hangar)
        HangarLoaded();
}

void NIMBOManager::BattleLoaded()
{
    m_isBattle = true;
    m_battleUIInited = m_isEndBattle = false;   // the last battle may have led straight to this one
    // Created before BattleInit is sent, so the object exists when the listeners react.
    Container().Create(m_dataTemplate);
    KELGUI::Event(KELEvent::BattleInit, ValueList(), 1);
    // Needed again here, since HangarLoaded may have turned the scale off.
    if (!m_input->IsMobile())
        m_ui->SetPCScale(true);
}

void NIMBOManager::HangarLoaded()
{
    if (m_pcResolutionBattleOnly && !m_input->IsMobile())
        m_ui->SetPCScale(false);
    m_isEndBattle = false;
    m_battleUIInited = false;
    m_isBattle = false;
    // The flags above are reset in any case, but while the loader window is open the windows are
    // left as they are.
    if (WindowExists(KELWindow::Loader))
        return;
    HideAllBut({});
    HidePersistent();
}
}
