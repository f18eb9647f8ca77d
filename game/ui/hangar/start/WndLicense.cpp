/*
 * Shows the licence text and enables the OK button only while the box is ticked. The tick arrives
 * in OnChildSelect, and the buttons in OnChildClick, which reports acceptance or quits the game
 * and then closes the window. Links in the text come back as TextBoxLink events, and OpenPage
 * turns their names into web pages.
 */
#include "game/ui/hangar/start/WndLicense.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/link/Manager.h"
#include "game/interfaces/ui/ILocalization.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELViewEvent.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/ui/SystemLanguage.h"
#include "game/ui/framework/pages/NIMBOManager.h"
#include "game/ui/framework/text/XTextBox.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(WndLicense)

namespace
{
// View indices of the buttons
constexpr int acceptIndex = 0;
// Has to match the index set on the button's view, like the one above.
constexpr int quitIndex = 1;
}

void WndLicense::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("tBox", m_tBox)("buttonOK", m_buttonOK);
}

void WndLicense::Init()
{
    m_tBox->Setup(KELParams::New()->AddByID("NoImage", true).AddByID("NoTitle", true));
    m_tBox->SetPage("Test", "", "UI_License_Text");
}

void WndLicense::KELEventHandler(KELEvent event, KELParams& param)
{
    if (event == KELEvent::TextBoxLink)
        OpenPage(param.String());
}

void WndLicense::OnChildSelect(const KELViewEventArgs& e, bool selected)
{
    if (e.Item() != KELItem::CheckBox)
        return;
    // Works in both directions, so removing the tick disables the button again.
    m_buttonOK->View().Perform(selected ? KELViewEvent::Enable : KELViewEvent::Disable);
    if (selected && NIMBOManager::IsGamepad())
        m_buttonOK->JoyFocus();   // below the tick is the button that quits
}

void WndLicense::OnChildClick(const KELViewEventArgs& e)
{
    if (e.Item() != KELItem::Button)
        return;
    if (e.Index() == acceptIndex)
        KELGUI::Event(KELEvent::LicenseAccepted);
    else if (e.Index() == quitIndex)
        GameData::QuitGame();
    // Reached for a button with any index, after its own action.
    KELGUI::Hide({KELWindow::License});
}

void WndLicense::OpenPage(const std::string& link) const
{
    // Maps the link names used in the text to paths on the server. A name that is not listed opens
    // nothing.
    static const std::map<std::string, std::string> pages = {{"link1", "/eula"}, {"link2", "/privacy"}};
    auto page = pages.find(link);
    if (page == pages.end())
        return;
    const bool isRussian = m_localization->CurrentLanguage() == SystemLanguage::Russian;
    // Russian pages have no prefix and all other languages share the English ones: "link2" gives
    // "/privacy" in Russian and "/en/privacy" otherwise.
    Http::Manager::OpenDirectURL(Http::Manager::Instance().server + (isRussian ? "" : "/en") + page->second);
}
}
