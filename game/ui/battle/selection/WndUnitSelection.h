#pragma once

#include "engine/base/objects/Injected.h"
#include "game/interfaces/ui/WindowShowCause.h"
#include "game/ui/framework/core/KeyRules.h"
#include "game/ui/framework/core/VNController.h"

namespace KV
{
class CarChoice;
class ChoiceCountdown;
class IBattleController;
class IMatchMaker;
class IUIConsumable;
class TeamPlaces;

/// The choice of the vehicle to spawn with, at the start of a battle and after each destruction. Without its bottom
/// panel it is the table of players.
class WndUnitSelection final : public VNController, public virtual ITakesControls
{
public:
    bool MustChoose() const;   // or else it is the table
    Controls WantedControls() const override { return MustChoose() ? Controls::Windows : Controls::Shared; }

    const std::vector<engine::Ref<KELController>>& Items() const;   // the cards of the cars

    void Fields(engine::FieldList& fields) override;
    using VNController::Setup;
    void Setup(KELParams& param) override;
    void OnSetup(KELParams& param) override;
    void Init() override;
    void KELEventHandler(KELEvent event, KELParams& param) override;
    void UpdateEventHandler(KELUpdateType type) override;
    void OnChildClick(const KELViewEventArgs& e) override;
    void OnViewClick(const KELViewEventArgs& e) override;
    void OnViewClose() override;
    void OnViewAnimationCompleted(KELController& controller, KELAnimationEvent event) override;

private:
    enum class Button
    {
        Spectate = 1,
        Quit = 22,
    };

    void ShowRespawn();
    void ShowAllDead();
    void LiftChat() const;
    void ShowPlayersOnly();
    void CloseTable() const;
    void ShowTopIndicators();
    void OnCarChosen(int unitId);
    void ViewConsumable();
    engine::Ref<IUIConsumable> GetForSlot(int slot) const;

    // Parts of the template
    engine::Ref<CarChoice> m_cars;
    engine::Ref<ChoiceCountdown> m_countdown;
    engine::Ref<TeamPlaces> m_places;
    engine::Ref<VNController> m_buttonBack;   // to go on as a spectator
    engine::Ref<VNController> m_battleMode;
    engine::Ref<VNController> m_battleMap;
    engine::Ref<VNController> m_bottomPanel;
    engine::Ref<VNController> m_loadPlayers;
    engine::Ref<VNController> m_consumables;
    std::vector<engine::Ref<VNController>> m_equipments;   // the view index of each is its slot id

    WindowShowCause m_cause = WindowShowCause::None;
    bool m_stability = false;   // a layout was requested: from now on the window asks for the battle page
    bool m_allDead = false;

    engine::Injected<IBattleController> m_battleController{engine::Optional};
    engine::Injected<IMatchMaker> m_matchMaker;
};
}
