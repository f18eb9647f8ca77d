/*
 * Runs the settings window, in which ChangePanel shows one of two pages according to the tab. Init
 * gives both pages the same options, hidden or not, so a later click on a tab only has to switch
 * visibility. The window's own buttons accept the options or leave the battle, and a change of
 * language is saved at once.
 */
#include "game/settings/windows/WndSettings.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/settings/SettingsTab.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/interfaces/vehicles/ButtonKey.h"
#include "game/interfaces/vehicles/ButtonMode.h"
#include "game/interfaces/vehicles/IInput.h"
#include "game/ui/framework/pages/NIMBOManager.h"
#include "game/ui/framework/pages/WndMessageBox.h"
#include "game/ui/framework/parts/TitleTabs.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(WndSettings)

void WndSettings::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("title", m_title)("panelMain", m_panelMain)("panelNew", m_panelNew);
    fields("panelGraphics", m_panelGraphics)("panelControls", m_panelControls);
    fields("panelMarkers", m_panelMarkers)("panelSound", m_panelSound);
    fields("buttonQuit", m_buttonQuit)("buttonBack", m_buttonBack);
}

void WndSettings::Init()
{
    if (NIMBOManager::IsBattle())
    {
        m_buttonQuit->Here().SetActive(true);
        m_buttonBack->View().Enable();
    }
    // Only a touch screen has an option of the controls.
    const char* texts = m_input->IsMobile() ? "TouchSettings" : "Settings";
    // The strip starts at index 0, which has to agree with the page opened on the next line.
    m_title->Set(*KELParams::New({TitleTabs::Of<SettingsTab>(), 0, texts}));
    ChangePanel(0);
    m_panelMain->Setup({m_options.TheRef()});
    m_panelNew->Setup({m_options.TheRef()});
    // Reports the fire button as released, so that a press held while the window opens does not go
    // on.
    KELGUI::Event(KELEvent::Button, {ButtonKey::Fire1, ButtonMode::Up});
    NIMBOTools::PlaySound(Sound());
}

void WndSettings::ChangePanel(int index)
{
    const auto tab = SettingsTab(index);
    // An index that names no SettingsTab leaves the current page in place. A valid tab other than
    // the two below would hide both pages.
    if (!IsMember(tab))
        return;
    m_panelMain->Here().SetActive(tab == SettingsTab::Main);
    m_panelNew->Here().SetActive(tab == SettingsTab::GraphicsAndControlling);
}

/// The language is part of the profile, and the window may be left without OK.
void WndSettings::KELEventHandler(KELEvent event, KELParams&)
{
    if (event == KELEvent::LanguageChanged)
        m_profile->SaveToServer();
}

void WndSettings::OnChildClick(const KELViewEventArgs& e)
{
    if (e.Item() == KELItem::TabSettings)
        ChangePanel(e.Index());
    else if (e.Item() == KELItem::Button && e.IndexAs<Button>() == Button::Quit)
        Quit();
    else if (e.Item() == KELItem::Button && e.IndexAs<Button>() == Button::Ok)
    {
        // The acceptance goes out before the navigation, while the window is still in place.
        KELGUI::Event(KELEvent::Button, {ButtonKey::OptionsAccept});
        NIMBOManager::NavigateBack();
    }
}

void WndSettings::Quit()
{
    // Until the battle tutorial is completed, quitting is passed on as a press of the button that
    // skips it. Afterwards a message box handles the return to the hangar.
    if (m_profile->BattleTutorialCompleted())
        WndMessageBox::MB_QuitToHangar();
    else
        KELGUI::Event(KELEvent::Button, {ButtonKey::SkipTutor, ButtonMode::Down});
}
}
