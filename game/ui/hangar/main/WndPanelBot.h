#pragma once

#include "game/interfaces/data/consumables/ConsumableSlotType.h"
#include "game/ui/framework/core/VNController.h"
#include "game/ui/hangar/main/StripContent.h"

namespace KV
{
class CardStrip;
class INotification;
class IUIConsumable;
class IUIItem;
class ItemBottom;
class UpgradesButton;
enum class VNPage : int;

/// The panel along the lower edge of the hangar. Its strip of cards shows the player's vehicles, in the shop
/// consumables or modules; a click on a card chooses one. Beside it are the buttons for upgrades and for the battle.
class WndPanelBot final : public VNController
{
public:
    enum class BottomPanelMode
    {
        Full,
        Clamp,
    };

    // The cards
    const std::vector<engine::Ref<VNController>>& Items() const;
    /// None lists vehicles and places for more, Ammunition only vehicles.
    void SetMode(ConsumableSlotType mode);
    void UpdateItems();
    void SetItem(int index, const engine::Ref<IUIItem>& item);
    void AddItem(const engine::Ref<IUIItemBottom>& item);
    void UpdateVisibleItems(int autoSelect);   // clicks that one
    void OnScroll(engine::Vec2 position);
    /// Returns the normalised position that the strip scrolls to.
    float ScrollTo(int target);
    void OnItemSelect(VNController& item);
    void PickSuitableForCurrentSlot();

    void ChangePanelSize(BottomPanelMode mode, bool instant);
    // The badge of the upgrades button
    void UpdateNotification(const INotification& note);
    void UpdateNotificator();

    void Fields(engine::FieldList& fields) override;
    void Init() override;
    void KELEventHandler(KELEvent event, KELParams& param) override;
    void OnChildClick(const KELViewEventArgs& e) override;

private:
    /// View indices in the template.
    enum class Button
    {
        Upgrades = 0,
        Battle = 2,
        BattleSlots = 101,
    };

    // Pages
    void OnPage(VNPage page, VNPage previous);
    void OpenShopForOffer(ConsumableSlotType type);
    void BackToHangar(VNPage previous);
    void EnableButtons(bool enable);
    void ShowVehicles() { SetMode(ConsumableSlotType::None); }

    // Cards
    bool HasItem(int index) const { return index >= 0 && index < int(m_content.size()); }
    int FindItem(int id) const;   // 0 when it isn't listed
    int LastChoice() const;
    std::optional<int> FirstMissing() const;
    void RefreshConsumables(const std::vector<engine::Ref<IUIConsumable>>& changed);

    // Clicks
    void ClickButton(Button button);
    void ClickItem(int index);
    void TellChoice(int index) const;
    void ClickPlace(int index) const;
    void ClickVehicle(int id);

    // Parts of the template
    engine::Ref<CardStrip> m_strip;
    engine::Ref<VNController> m_scrollBar;
    engine::Ref<UpgradesButton> m_btnUpgrades;
    engine::Ref<VNController> m_btnBattle;
    engine::Ref<engine::SceneObject> m_scroll;   // templates may set it; nothing reads it
    int m_showPopupAt = -1;   // likewise

    ConsumableSlotType m_mode = ConsumableSlotType::None;   // None: vehicles
    bool m_enableSlots = true;   // places for more vehicles follow
    StripContent m_content;   // of each card
    engine::Ref<ItemBottom> m_currentItem;
    int m_currentIndex = -1;
    bool m_first = true;   // no vehicle was clicked yet
    BottomPanelMode m_panelSize = BottomPanelMode::Clamp;
};
}
