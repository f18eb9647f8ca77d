#pragma once

#include "engine/scene/Tween.h"
#include "game/core/values/Clamper.h"
#include "game/interfaces/data/consumables/ConsumableSlotType.h"
#include "game/ui/framework/core/VNController.h"

namespace KV
{
class INotification;
class IUIItem;
class IUIItemBottom;
class ItemBottom;
enum class NotificationState : int;
enum class VNPage : int;

/// The strip of cards along the lower edge of the hangar: the player's vehicles, in the shop consumables or modules.
/// Beside it are the buttons for upgrades and for the battle.
class WndPanelBot final : public VNController
{
public:
    enum class BottomPanelMode
    {
        Full,
        Clamp,
    };

    void SetMode(ConsumableSlotType mode);
    void UpdateItems();
    void SetItem(int index, const engine::Ref<IUIItem>& item);
    void AddItem(const engine::Ref<IUIItemBottom>& item);
    void UpdateVisibleItems(int autoSelect);
    void OnScroll(engine::Vec2 position);
    /// Returns the normalised position that the strip scrolls to.
    float ScrollTo(int target);
    void OnItemSelect(VNController& item);
    void PickSuitableForCurrentSlot();
    void ChangePanelSize(BottomPanelMode mode, bool instant);
    void UpdateNotification(const INotification& note);
    void UpdateNotificator();

    const std::vector<engine::Ref<VNController>>& Items() const { return m_items; }

    void Fields(engine::FieldList& fields) override;
    void Init() override;
    void KELEventHandler(KELEvent event, KELParams& param) override;
    void OnChildClick(const KELViewEventArgs& e) override;
    void UpdateEventHandler(KELUpdateType type) override;
    void OnViewAnimationCompleted(KELController& controller, KELAnimationEvent event) override;
    void StepDestroy() override;

private:
    /// View indices in the template.
    enum class Button
    {
        Upgrades = 0,
        Battle = 2,
        BattleSlots = 101,
    };
    struct Animation;

    // What is listed
    std::vector<engine::Ref<IUIItemBottom>> Vehicles() const;
    std::vector<engine::Ref<IUIItemBottom>> Consumables();
    int WantedItem() const;
    int FindItem(int id) const;
    int LeftVisible() const;
    int VisibleCount() const;
    void SetVisible(int index, bool visible);
    bool HasItem(int index) const { return index >= 0 && index < int(m_items.size()); }

    // Clicks
    void ClickButton(Button button);
    void ClickItem(int index);
    void TellChoice(int index) const;
    void ClickPlace(int index) const;
    void ClickVehicle(int id);

    // Pages
    void OnPage(VNPage page, VNPage previous);
    void OpenShopForOffer(ConsumableSlotType type);
    void BackToHangar(VNPage previous);
    void EnableButtons(bool enable);
    void ShowVehicles();
    void ShowTab(ConsumableSlotType type);
    void RefreshConsumables(const KELParams& param);

    void ShowUpgrades();
    void PulseUpgrades();
    bool CanUpgrade() const;

    int m_spacing = 20;
    int m_itemSize = 320;
    int m_margin = 0;   // before the first card and behind the last
    engine::Ref<VNController> m_scrollRect;
    engine::Ref<engine::LayoutRect> m_grid;   // holds the cards
    engine::Ref<VNController> m_btnUpgrades;
    engine::Ref<VNController> m_btnBattle;
    engine::Ref<VNController> m_notificator;   // the badge of a module's upgrade
    engine::Ref<VNController> m_scrollBar;
    engine::Ref<engine::SceneObject> m_scroll;   // templates may set it; nothing reads it
    int m_showPopupAt = -1;   // likewise

    ConsumableSlotType m_mode = ConsumableSlotType::None;   // None: vehicles
    bool m_enableSlots = true;   // places for more vehicles follow
    std::vector<engine::Ref<VNController>> m_items;
    std::vector<engine::Ref<IUIItemBottom>> m_content;   // of each card
    engine::Ref<ItemBottom> m_currentItem;
    int m_currentIndex = -1;
    bool m_first = true;   // no vehicle was clicked yet
    int m_leftVisibleItem = 0;
    int m_rightVisibleItem = 0;
    Clamper m_moduleUpgradeTime{0, 0, 0};   // seconds
    NotificationState m_notifState{};
    BottomPanelMode m_panelSize = BottomPanelMode::Clamp;
    std::optional<engine::Tween> m_scrolling;
};
}
