#pragma once

#include "game/ui/battle/common/SubscriberController.h"

namespace KV
{
class IBattleController;
class IUIConsumable;
class IUIUnit;
class IUnitBehaviour;
class ItemConsumableBattle;
enum class Message : int;

/// The consumables bar. A press on a slot sends the slot's key, as the keyboard does; the vehicle then uses the
/// consumable, and the bar follows its timers.
class BattleConsumablesClass : public SubscriberController
{
public:
    const std::vector<engine::Ref<ItemConsumableBattle>>& Items() const { return m_items; }

    void Fields(engine::FieldList& fields) override;
    void Init() override;
    void StepDestroy() override;
    std::string Description() const override { return ""; }
    void Reaction(Message message, engine::Params& parameters) override;
    void KELEventHandler(KELEvent event, KELParams& param) override;
    void OnViewActivate() override { UpdateUI(/*newInit*/ false); }
    void OnChildMouseDown(const KELViewEventArgs& e) override;

protected:
    /// A touch screen has two bars, of which the options choose one.
    void HideUnlessChosen(bool isCompact);

private:
    void TakeUnit(const engine::Ref<IUnitBehaviour>& unit);
    void ShowKeys();
    void UpdateUI(bool newInit);
    engine::Ref<IUIConsumable> GetForSlot(int slot) const;

    std::vector<engine::Ref<ItemConsumableBattle>> m_items;
    engine::Ref<IUIUnit> m_currentUnit;
    engine::Injected<IBattleController> m_battleController;
};

class WndBattleConsumables final : public BattleConsumablesClass
{
public:
    void StepActivate() override;
};

/// A narrower bar for small touch screens.
class WndBattleConsumablesCompact final : public BattleConsumablesClass
{
public:
    void OnStart() override;
    void StepActivate() override;
};
}
