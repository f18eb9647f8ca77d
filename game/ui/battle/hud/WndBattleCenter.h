#pragma once

#include "game/interfaces/ui/TypeEventBattleCentralNotification.h"
#include "game/ui/framework/core/VNController.h"

namespace engine
{
class Image;
}

namespace KV
{
class IBattleController;
class IBattleServer;
class IBattleTasksManager;
class IMainCamera;
class ISight;

/// The middle of the battle screen: the sight, the arcs of health and reloading, and messages about kills, captures and
/// completed tasks. It also holds the battle's id and the settings button.
class WndBattleCenter final : public VNController
{
public:
    float ReloadingProgress() const { return m_reloadingProgress; }
    void SetReloadingProgress(float progress);

    void Fields(engine::FieldList& fields) override;
    void OnStart() override;
    void Init() override;
    void StepLate() override;
    void KELEventHandler(KELEvent event, KELParams& param) override;
    void UpdateEventHandler(KELUpdateType type) override;
    void OnChildMouseDown(const KELViewEventArgs& e) override;
    void OnViewAnimationCompleted(KELController& controller, KELAnimationEvent event) override;

private:
    void SetAimer(const engine::Ref<ISight>& sight);
    void UpdateSight();
    void UpdateReload();
    void ShowFullHealth();
    void ShowOwnVehicleParts(bool areShown);   // health, reloading and sight
    void ShowCentralMessage(TypeEventBattleCentralNotification kind, const std::string& name);

    engine::Ref<KELView> m_progressBars;
    engine::Ref<engine::Image> m_sightImage;
    engine::Ref<engine::Image> m_sightStaticElement;
    engine::Ref<VNController> m_panelTasks;
    engine::Ref<VNController> m_buttonController;   // opens the settings

    engine::Ref<ISight> m_sight;
    engine::Vec3 m_sightPosition;   // pixels, smoothed
    float m_reloadingProgress = 0;
    std::set<size_t> m_taskCompleted;   // places of the active tasks that were announced

    engine::Injected<IBattleTasksManager> m_taskManager;
    engine::Injected<IBattleController> m_battleController;
    engine::Injected<IMainCamera> m_mainCamera;
    engine::Injected<IBattleServer> m_battleServer;
};
}
