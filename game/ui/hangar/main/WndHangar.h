#pragma once

#include "game/ui/framework/core/VNController.h"

namespace KV
{
class IControllerForItemProduction;
class CurrencyValue;
class INotification;
class ISocialSettings;
class IStatistics;
class ITaskManager;

/// The tiles over the hangar that lead to the other pages, with their badges.
class WndHangar final : public VNController
{
public:
    void UpdateTasksNotification();
    /// Shows the map's badge while a production has something to take.
    void UpdateGlobalMapNotification();

    void Fields(engine::FieldList& fields) override;
    void KELEventHandler(KELEvent event, KELParams& param) override;
    void Init() override;
    void OnViewClose() override;
    void OnViewClick(const KELViewEventArgs& e) override;
    void OnChildClick(const KELViewEventArgs& e) override;
    void UpdateEventHandler(KELUpdateType type) override;
    void UIEventHandler(const KELViewEventArgs& e) override;
    void OnViewAnimationCompleted(KELController& controller, KELAnimationEvent event) override;

private:
    enum class Button;
    struct Animation;

    void ShowCrew();
    void ShowSocialButton();
    void ShowSocialOpen();
    void ShowSocialReward(const engine::Ref<CurrencyValue>& reward);   // none: no reward strip
    void ShowActions(const INotification& note);
    void ShowSale();
    bool IsFullScreenSaleRunning() const;
    void ShowFullScreenSale();
    void ShowSaleTime();
    void EndSale();
    void SetHidden(const KELParams& param, bool hidden);
    void LookForNews();
    static void OpenBank();

    engine::Injected<ISocialSettings> m_socialSettings;
    engine::Injected<IStatistics> m_statistics;
    engine::Injected<ITaskManager> m_taskManager;
    engine::Injected<IControllerForItemProduction> m_controllerForItemProduction;

    // Parts of the template
    engine::Ref<engine::SceneObject> m_imageSale;
    engine::Ref<VNController> m_noteActions;
    engine::Ref<VNController> m_btnActions;
    engine::Ref<VNController> m_btnFacebook;
    engine::Ref<VNController> m_questButton;
    engine::Ref<VNController> m_shopButton;
    engine::Ref<VNController> m_vehicleButton;
    engine::Ref<VNController> m_clansLink;
    engine::Ref<VNController> m_ratingLink;
    engine::Ref<VNController> m_noteTasks;
    engine::Ref<VNController> m_noteMap;
    engine::Ref<VNController> m_btnRating;
    int m_calmSeconds = 0;   // since the last click in any window
    bool m_showGames = false;   // templates may set it; nothing reads it
    engine::Vec3 m_ratingPlaceWithoutClans{-440, -260, 0};
};
}
