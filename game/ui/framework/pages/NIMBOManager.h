#pragma once

#include "game/interfaces/data/maps/MapType.h"
#include "game/ui/framework/core/KELManager.h"
#include "game/ui/framework/pages/BattleHud.h"
#include "game/ui/framework/pages/LayoutQueue.h"

namespace engine
{
class Font;
}

namespace KV
{
class ILoader3D;
class IInput;
class IMainData;
class IMapEntity;
class IProfile;
class NIMBOInput;

/// Decides which windows make up each page, and opens and closes them on events. In the hangar, requests for a page are
/// queued until the player is done with the current one.
class NIMBOManager final : public KELManager
{
public:
    static engine::Ref<NIMBOManager> Instance();

    /// Lays a page out at once. Modules without windows raise KELEvent::LayoutRequest instead, which may be queued.
    static void Layout(VNPage page, const engine::Ref<KELParams>& param = {});
    static void NavigateBack();
    /// Drops the requests for this window that still wait for their turn.
    static void Withdraw(KELWindow window);

    static bool IsBattle() { return *m_isBattle; }
    static bool BattleUIInited() { return *m_battleUIInited; }   // the battle UI has been laid out in this battle
    static bool IsGamepad();
    static bool IsTutorial();   // a tutorial window is open
    static bool MustChooseCar();   // the choice of a car then stays open until that is done
    static engine::Ref<engine::Font> CurrentFont() { return *m_currentFont; }
    static bool IsEastFont() { return *m_isEastFont; }   // the East Asian font, which is drawn 10 % smaller

    /// Returns the open window as a T. None when it is closed or isn't one.
    template<class T> static engine::Ref<T> FindWindow(KELWindow window)
    {
        const engine::Ref<NIMBOManager> manager = Instance();
        return manager && manager->WindowExists(window) ? manager->GetWindowController(window).As<T>() : nullptr;
    }

    engine::Ref<IMapEntity> Map() const { return m_map; }
    VNPage Page() const { return m_page; }
    BattleLayoutMode BattleMode() const { return m_battleHud->Mode(); }
    bool IsSpectator() const { return m_battleHud->IsSpectator(); }
    bool IsEndBattle() const { return m_isEndBattle; }   // the end window has opened

    using KELManager::Show;
    void Show(KELWindow window);
    void EnableOrShow(KELWindow window) override;
    void DisableWindow(KELWindow window);

    void KELEventHandler(KELEvent event, KELParams& param) override;
    void KELEventPostHandler(KELEvent event, KELParams& param) override;
    void ManagerAwake() override;
    void Init() override;
    void OnWindowOpened(KELWindow window) override;
    void OnWindowAnimated(KELWindow window, KELAnimationEvent event) override;
    void OnResolutionChange(KELResolutionParams& param) override;
    void OnChildClick(const KELViewEventArgs& e) override;

    void Fields(engine::FieldList& fields) override;
    void StepFrame() override;
    void StepLate() override;

private:
    using Handler = void (NIMBOManager::*)(KELParams& param);
    using Handlers = std::map<KELEvent, Handler>;

    // Pages and layout requests
    void Layout(KELParams& param);
    void LayoutRequest(KELParams& param);
    void ProceedLayoutQueue();
    void SetPage(KELParams& param);
    void LayOut(VNPage page, KELParams& param);
    /// Hides all windows but `kept`, then opens `shown`. The window `withBag` receives the parameters.
    void ShowOver(const std::optional<std::vector<KELWindow>>& kept, const std::vector<KELWindow>& shown,
        KELWindow withBag, KELParams& param);
    void LayOutHangar();
    void LayOutBattleLoader(KELParams& param);
    void LayOutSettings(KELParams& param);
    void LayOutDonation(KELParams& param);
    void LayOutStat(KELParams& param);
    void SetWindow(KELParams& param);
    void ShowUnitSelection(KELParams& param);
    void ShowEndBattle(KELParams& param);
    void ShowOrSetup(KELWindow window, KELParams& param);
    void CoverSettings();

    // Scenes
    void LevelLoaded(IMapEntity& map);
    void BattleLoaded();
    void HangarLoaded();

    // Back navigation
    void NavigateBackBattle();
    void CloseBattleSettings();
    void NavigateBackHangar();
    void NavigateBackFromPage();
    void NavigateBackFromStat();
    void NavigateBackFromSocial();
    void HideAndGoTo(KELWindow window, VNPage page);

    // Event handlers that run before the subscribers
    static const Handlers& FirstHandlers();
    void OnVersionMatches(KELParams& param);
    void OnShopTab(KELParams& param);
    void OnUnitBattleDestroyed(KELParams& param);
    void OnLevelLoaded(KELParams& param);
    void OnQuitToHangar(KELParams& param);
    void OnInput(KELParams& param);
    void OnMessageBoxResult(KELParams& param);
    void OnButton(KELParams& param);
    void OnLockUI(KELParams& param);
    void OnTutorialComplete(KELParams& param);
    void OnWindowAppeared(KELParams& param);
    void OnWndActivatedAlpha(KELParams& param);
    void OnServerPicked(KELParams& param);
    void OnLanguageChanged(KELParams& param);
    void OnLoadMapResponse(KELParams& param);
    void OnSpectate(KELParams& param);
    void OnBankInited(KELParams& param);
    void OnNoMoreBankItems(KELParams& param);
    void OnPreLoading(KELParams& param);
    void OnVIPStateChanged(KELParams& param);
    void OnBankSpecialTransition(KELParams& param);
    void OnEastLanguage(KELParams& param);
    void OnChangingHangarMap(KELParams& param);

    // Event handlers that run after the subscribers
    static const Handlers& LastHandlers();
    void AfterWindowClosed(KELParams& param);
    void AfterWindowOpened(KELParams& param);
    void AfterEquipmentSlotSelected(KELParams& param);
    void AfterWindowInited(KELParams& param);
    void FollowScreen();
    std::vector<engine::Ref<KELController>> OpenControllers() const;

    engine::Injected<IInput> m_input;
    engine::Injected<IMainData> m_mainData;
    engine::Injected<IProfile> m_profile;

    engine::Ref<engine::Template> m_dataTemplate;   // the battle's NIMBOHangarData
    bool m_pcResolutionBattleOnly = true;   // the desktop scale applies only in battle
    engine::Ref<engine::Font> m_baseFont;
    engine::Ref<engine::Font> m_eastFont;
    std::vector<KELWindow> m_lockedWindows;   // EnableOrShow skips these until they are unlocked

    engine::Ref<ILoader3D> m_animatedLoader;
    engine::Ref<NIMBOInput> m_inputManager;
    engine::Ref<IMapEntity> m_map;
    KV::MapType m_previousMapType{};
    VNPage m_page = VNPage::Hangar;
    LayoutQueue m_queue;
    std::vector<KELWindow> m_layoutCompletion;   // windows that haven't reported WindowInited yet
    engine::Ref<BattleHud> m_battleHud;
    bool m_isEndBattle = false;
    bool m_carHasKeys = false;
    bool m_bundlesLoaded = false;
    bool m_versionMatches = false;
    int m_languageStep = 0;   // the language index that the P key set last

    static inline engine::Global<bool> m_isBattle;
    static inline engine::Global<bool> m_battleUIInited;
    static inline engine::Global<engine::Ref<engine::Font>> m_currentFont;
    static inline engine::Global<bool> m_isEastFont;
};
}
