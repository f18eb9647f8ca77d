/*
 * Declares the controller of the hangar's upper strip, which the framework drives through the
 * overrides for events, updates and clicks. Page changes pass from OnPage to ShowPage and SetText,
 * while windows are handled by OnWindowOpened and OnWindowClosed, which rely on m_page being
 * current. Button, Animation and PageLook are only named here, so their contents can change
 * without touching the files that include this one.
 */
#pragma once

#include "game/interfaces/ui/VNPage.h"
#include "game/ui/framework/core/VNController.h"

namespace engine
{
class Sprite;
}

namespace KV
{
class IBank;

/// The strip along the upper edge of the hangar: player, balances, page title, back and home buttons.
class WndPanelTop final : public VNController
{
public:
    bool BankIsInited() const;
    void SetAlphaBtnBackBG(float val);   // 0 hides the back button, 1 shows it
    void UpdateProgress();
    void UpdateBalance();
    void UpdateVIP();
    // Also makes the page the current one in m_page; the addon, if not empty, is appended to the
    // title key after an underscore.
    void SetText(VNPage page, const std::string& addon = "");

    void Fields(engine::FieldList& fields) override;
    void KELEventHandler(KELEvent event, KELParams& param) override;
    void Init() override;
    void OnChildClick(const KELViewEventArgs& e) override;
    void UpdateEventHandler(KELUpdateType type) override;

private:
    enum class Button;
    struct Animation;
    struct PageLook;

    static PageLook LookOf(VNPage page);
    void OnPage(const KELParams& param);
    void ShowPage(VNPage page, const std::string& titleAddon = "");
    void ShowBalances(bool shown);
    void OnWindowOpened(KELWindow window) override;
    void OnWindowClosed(KELWindow window) override;
    void OnPreview(bool isPreview);
    void GoBack();
    void GoHomeOrToggleMenu();
    bool EndTankPreview();
    static bool CloseDialog();

    engine::Injected<IBank> m_bank;

    // Parts of the template
    engine::Ref<VNController> m_btnBack;
    engine::Ref<VNController> m_btnStat;
    engine::Ref<VNController> m_user;
    engine::Ref<VNController> m_vip;
    engine::Ref<VNController> m_exp;
    engine::Ref<VNController> m_silver;
    engine::Ref<VNController> m_gold;
    engine::Ref<VNController> m_otherMenu;
    engine::Ref<VNController> m_bar;
    engine::Ref<VNController> m_btnOther;
    engine::Ref<VNController> m_btnChat;
    engine::Ref<VNController> m_noteNewMessagesClanChat;
    engine::Colour m_colorVIPActual{0.09411765f, 0.45490196f, 0.46666667f, 1};
    engine::Colour m_colorVIPDefault{1, 0.4509804f, 0, 1};

    VNPage m_page = VNPage::None;   // whose title is shown
    bool m_isHome = false;   // the button leads home; else it opens the menu
    // While set, the next page event ends the preview before showing the page.
    bool m_isPreview = false;
    // Once set, closing the Mail window restores the Social title only if Mail is still the
    // current page.
    bool m_socialJustLinked = false;
    engine::Ref<engine::Sprite> m_iconHome;
    engine::Ref<engine::Sprite> m_iconMenu;
};
}
