#pragma once

#include "game/ui/battle/common/SubscriberController.h"
#include "game/ui/battle/controls/SlotGroups.h"

namespace KV
{
class IBattleController;
class IUIConsumable;
class IUIUnit;
class IUnitBehaviour;
enum class Message : int;

/// The choice between the vehicle's kinds of shells. Each car begins with its plain ones, since nobody buys the others
/// again for the player.
class WndBattleAmmunition final : public SubscriberController
{
public:
    const std::vector<SlotGroups::Slot>& Slots() const { return m_groups.Slots(); }

    void Fields(engine::FieldList& fields) override;
    void Init() override;
    void StepDestroy() override;
    std::string Description() const override { return ""; }
    void Reaction(Message message, engine::Params& parameters) override;
    void KELEventHandler(KELEvent event, KELParams& param) override;
    void OnChildMouseDown(const KELViewEventArgs& e) override;

private:
    void PlacePanel();
    void Initialize(const engine::Ref<IUnitBehaviour>& unit);
    void StopListening();
    void Refresh();
    void ShowKeys();
    int GroupSpacing() const;
    void UpdateUI();
    engine::Ref<IUIConsumable> GetForSlot(int slot) const;

    int m_slotsTotalAreaWidth = 700;
    engine::Vec2 m_groupSpacingClamp{25, 100};   // the least and the most
    engine::Vec2 m_panelPos{0.5f, 0};   // the panel's anchor on a touch screen
    engine::Ref<engine::SceneObject> m_panel;
    SlotGroups m_groups;

    engine::Ref<IUIUnit> m_currentHangarUnit;
    engine::Ref<IUnitBehaviour> m_currentBattleUnit;
    engine::Injected<IBattleController> m_battleController;
};
}
