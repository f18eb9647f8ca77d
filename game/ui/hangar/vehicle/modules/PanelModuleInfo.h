#pragma once

#include "game/interfaces/ui/KELAnimationEvent.h"
#include "game/ui/framework/core/VNController.h"
#include "game/ui/hangar/vehicle/modules/LevelBars.h"

namespace engine
{
class Sprite;
}

namespace KV
{
class ButtonPrice;
class CurrencyValue;
class IUIConsumable;
class IUIModule;
enum class Status : int;

/// The shop's right panel: describes the chosen module or item, and has the one button that upgrades, buys, installs or
/// sells it. It only raises UI events; the vehicle record and the store do the rest.
class PanelModuleInfo final : public VNController
{
public:
    const std::vector<engine::Ref<KELController>>& Lines() const { return m_items; }

    void KELEventHandler(KELEvent event, KELParams& param) override;
    void UpdateEventHandler(KELUpdateType type) override;
    void OnChildClick(const KELViewEventArgs& e) override;
    void OnChildOpen(const KELViewEventArgs& e) override;
    void OnViewClose() override;
    void OnViewAnimationCompleted(KELController& controller, KELAnimationEvent event) override;
    void Fields(engine::FieldList& fields) override;

private:
    static constexpr KELAnimationEvent lineAppears = KELAnimationEvent::Custom1;
    static constexpr int silverSound = 6;

    /// Which parts of the panel are seen.
    enum class Face
    {
        Item,
        Module,
        Finished,   // a message instead of bars and lines
    };

    bool IsUpgradeTab() const;
    void ShowFace(Face face);
    void ShowWideCaption(bool isWide);
    void ShowButtonFace(const engine::Ref<engine::Sprite>& face);
    KELView& ShowLine(size_t index, const std::string& name, const std::string& value);
    void KeepLines(size_t count);
    void PrepareReopening();

    // Items (PanelModuleInfoItems.cpp)
    void ShowConsumable();
    void ShowConsumableLines(const IUIConsumable& item);
    void ShowOffer(const IUIConsumable& item);
    void ShowOwned(const IUIConsumable& item, Status status);
    int SoundOf(const IUIConsumable& item, Status status) const;
    void OnConsumableButton();
    std::string SaleQuestion(const IUIConsumable& item) const;
    std::string ReplacementQuestion(const IUIConsumable& item) const;
    void OrderConsumable();

    // Modules
    void ShowModule();
    void ShowModuleLines();
    void UpdateModuleButton();
    bool AreAllModulesMaxed() const;
    void OnModuleButton();

    engine::Ref<engine::Template> m_barTemplate;
    engine::Ref<VNController> m_content;
    engine::Ref<engine::SceneObject> m_gridBar;
    engine::Ref<engine::SceneObject> m_grid;
    engine::Ref<ButtonPrice> m_buttonBuy;
    engine::Colour m_colorCurrent;   // of the next level's bar
    engine::Colour m_colorNext;   // of the levels reached
    engine::Ref<engine::Sprite> m_btnBgrYellow;
    engine::Ref<engine::Sprite> m_btnBgrRed;
    engine::Colour m_colorOnYellow, m_colorOnRed;   // of the button's caption

    std::vector<engine::Ref<KELController>> m_items;
    LevelBars m_bars;
    bool m_isOpened = false;
    engine::Ref<CurrencyValue> m_price;   // of the button's press; negative for a gain
    int m_count = 1;   // that the press, or the question after it, was to buy; -1 sells one
    bool m_needVIP = false;   // the item is for premium players, and the player is none
    engine::Ref<IUIModule> m_module;
    int m_currentIndex = 0;
};
}
