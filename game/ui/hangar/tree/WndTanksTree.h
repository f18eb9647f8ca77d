#pragma once

#include "engine/base/Global.h"
#include "engine/scene/Routine.h"
#include "game/ui/framework/core/VNController.h"
#include "game/ui/hangar/tree/TreeWires.h"

namespace engine
{
class ScrollView;
}

namespace KV
{
class IUIUnit;
class ItemTankTree;
class PanelVehicleParametrs;

/// The research tree: the vehicles of one bloc as cards, a column for each level, joined by wires. A card's preview
/// hides the tree and shows the vehicle in the showroom, with its parameters and the button to research, buy or sell.
class WndTanksTree final : public VNController
{
public:
    const std::vector<engine::Ref<ItemTankTree>>& Items() const { return m_items; }

    /// Builds the tree anew over several frames: first the cards in view and their wires.
    void UpdateUI();
    void PreviewMode(const engine::Ref<ItemTankTree>& item, bool on);
    bool IsPreviewMode() const { return m_isPreviewMode; }

    /// A bloc and the id of the vehicle to select, or nothing.
    void OnSetup(KELParams& param) override;
    void Init() override;
    void OnViewClose() override;
    void KELEventHandler(KELEvent event, KELParams& param) override;
    void OnChildClick(const KELViewEventArgs& e) override;
    void OnViewAnimationCompleted(KELController& controller, KELAnimationEvent event) override;
    void Fields(engine::FieldList& fields) override;

private:
    static constexpr int noVehicle = -1;

    /// The vehicles of the bloc by level, and the rows that they use. Row 0 is the premium row.
    struct Grid
    {
        std::map<int, std::vector<engine::Ref<IUIUnit>>> levels;
        float minRow = 10;
        float maxRow = -1;
        bool hasPremiumRow = false;
    };

    void OnButton(int index);
    void UnitClicked(ItemTankTree& item);
    void OnItemSelect(VNController& item);
    void OnVipSelect(VNController& item);
    void OnItemEyeToggled(ItemTankTree& item, bool on);
    /// Returns whether a click on the vehicle's card leads to its preview at once.
    static bool OpensPreview(const IUIUnit& vehicle);
    void UpdateButton();
    void ShowNextStep();
    void OnUnitChanged(const IUIUnit& unit);
    void RefreshCards();
    void ScrollTo(const ItemTankTree& item);
    void ScrollTo(engine::Vec2 position);
    void OnScroll(engine::Vec2 position);
    void CloseParam();

    // The cards (WndTanksTreeLayout.cpp)
    Grid Group(const std::vector<engine::Ref<IUIUnit>>& vehicles);
    float ColumnX(int level) const;
    void AddLevelLabel(int level);
    void SizeContents(const Grid& grid);
    engine::Routine AddChildrenRoutine(Grid grid);
    engine::Vec2 PlaceOf(const IUIUnit& vehicle, const Grid& grid) const;
    std::function<bool(const IUIUnit&)> FirstView(const Grid& grid) const;
    void PlaceCard(IUIUnit& vehicle, const Grid& grid);

    int m_spacing = 20;
    engine::Vec2 m_itemSize{300, 210};
    std::string m_tutorialVehicle = "Catcher";   // the name on the card that the tutorial points at
    TreeWires m_wires;
    engine::Ref<engine::Template> m_rankTemplate;
    engine::Ref<engine::SceneObject> m_ranksParent;
    engine::Ref<VNController> m_itemsParent, m_ranksContent;
    engine::Ref<engine::ScrollView> m_tanksScrollRect, m_ranksScrollRect;
    engine::Ref<VNController> m_tanksCont, m_ranksCont;
    engine::Ref<VNController> m_vipButton, m_vipInfo;
    engine::Ref<PanelVehicleParametrs> m_vehicleParam, m_weaponsParam;
    engine::Ref<VNController> m_buttonAction, m_bottomPanel;

    int m_forceTank = noVehicle;   // is selected when its card is made
    int m_focusTank = noVehicle;   // its card begins with a gamepad's focus
    engine::Ref<ItemTankTree> m_forcedCard;   // until that click has come
    int m_currentTab = 0;
    bool m_firstUpdate = true;
    bool m_isPreviewMode = false;
    engine::Ref<IUIUnit> m_currentUnit;
    std::vector<engine::Ref<ItemTankTree>> m_items;
    engine::Run m_build;

    static inline engine::Global<std::optional<int>> m_lastTab;   // the bloc shown last, in this run
};
}
