/*
 * Turns a list of vehicles into cards set out by level and row. Group sorts the vehicles into a
 * Grid, makes the level labels and, if no vehicle was asked for, may choose one to select.
 * AddChildrenRoutine then sizes the contents and places the cards over several frames, those near
 * the selected vehicle first. FirstView works out that vehicle's place before the first call of
 * PlaceCard, which clears m_forceTank once it has made the card.
 */
#include "game/ui/hangar/tree/WndTanksTree.h"

#include "engine/base/Log.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"
#include "engine/scene/inject/Services.h"
#include "engine/scene/templates/Template.h"
#include "engine/widgets/LayoutRect.h"
#include "engine/widgets/Text.h"
#include "game/interfaces/data/IUIUnit.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELTools.h"
#include "game/ui/framework/core/KELResolutionParams.h"
#include "game/ui/framework/pages/NIMBOManager.h"
#include "game/ui/framework/views/KELAnimation.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELWidget.h"
#include "game/ui/hangar/tree/ItemTankTree.h"

using namespace engine;

namespace KV
{
// Places the cards of the research tree

namespace
{
constexpr float treeMargin = 100;   // left of the first column
}

WndTanksTree::Grid WndTanksTree::Group(const std::vector<Ref<IUIUnit>>& vehicles)
{
    // The labels are made anew below, so without this a rebuilt tree would show the old ones too.
    for (const Ref<SceneObject>& label : m_ranksParent->Children())
        Destroy(*label);
    Grid grid;
    for (const Ref<IUIUnit>& vehicle : vehicles)
    {
        if (!grid.levels.contains(vehicle->Level()))
            AddLevelLabel(vehicle->Level());
        grid.levels[vehicle->Level()].push_back(vehicle);
        grid.minRow = std::min(grid.minRow, vehicle->TreePos());
        grid.maxRow = std::max(grid.maxRow, vehicle->TreePos());
        grid.hasPremiumRow |= vehicle->TreePos() == 0;
        // With no vehicle asked for, the first one of level 1 whose click does not open the
        // preview is taken; later ones find m_forceTank set.
        if (m_forceTank == noVehicle && vehicle->Level() == 1 && !OpensPreview(*vehicle))
            m_forceTank = vehicle->ID();
    }
    return grid;
}

float WndTanksTree::ColumnX(int level) const
{
    // Levels count from 1: with cards 300 wide and a spacing of 20, level 1 starts at 100 and
    // level 3 at 740.
    return treeMargin + (m_itemSize.x + float(m_spacing)) * float(level - 1);
}

void WndTanksTree::AddLevelLabel(int level)
{
    Ref<SceneObject> label = Container().Create(m_rankTemplate, {.parent = m_ranksParent});
    LayoutRect::Of(*label).SetAnchoredPosition({ColumnX(level) + m_itemSize.x / 2, 0});
    label->Get<Text>()->SetContent(KELTools::GetRomanNumber(level));
}

void WndTanksTree::SizeContents(const Grid& grid)
{
    constexpr float spareRows = 1.5f, footMargin = 90, labelsHeight = 800;
    constexpr Vec2 premiumBand{640, 290};   // its overhang, and its height
    // The column after the last one gives the right edge, which presumes levels that run from 1
    // without gaps: ten levels give 3300 + 20.
    const float width = ColumnX(int(grid.levels.size()) + 1) + float(m_spacing);
    // The difference of the rows is one less than their number, so 1 of the 1.5 spare rows is the
    // last row itself: rows 0 to 4 give 230 * 5.5 = 1265.
    const float height = std::trunc((m_itemSize.y + float(m_spacing)) * (grid.maxRow - grid.minRow + spareRows));
    // An empty grid still has minRow 10 and maxRow -1, which would make the height negative.
    m_itemsParent->Rect().SetSizeDelta(grid.levels.empty() ? Vec2() : Vec2{width, height + footMargin});
    m_ranksContent->Rect().SetSizeDelta({width, labelsHeight});
    const float screenWidth = float(KELGUI::ResolutionParameters()->ActiveWidth());
    m_itemsParent->View()
        .GetWidget("BgrPremium")
        ->SetSize({std::max(screenWidth, width + premiumBand.x), premiumBand.y});
}

// Takes the grid by value because the routine runs on over later frames, and isInView refers to
// this copy.
Routine WndTanksTree::AddChildrenRoutine(Grid grid)
{
    constexpr double shareOfFrame = 0.01;   // s
    SizeContents(grid);
    co_await NextFrame();
    double begun = Time().RealTime();
    const auto isInView = FirstView(grid);
    for (bool isFirstPass : {true, false})
    {
        const size_t placed = m_items.size();
        for (const auto& [level, vehicles] : grid.levels)
            for (const Ref<IUIUnit>& vehicle : vehicles)
                if (isInView(*vehicle) == isFirstPass)
                {
                    PlaceCard(*vehicle, grid);
                    // Cards are placed until 10 ms have passed, then the rest waits for the next
                    // frame and the clock starts again.
                    if (Time().RealTime() - begun < shareOfFrame)
                        continue;
                    co_await NextFrame();
                    begun = Time().RealTime();
                }
        m_wires.Join(m_items, placed, m_itemSize, m_firstUpdate);
    }
    // Comes after both passes, so that all cards of the first build get the longer delay.
    m_firstUpdate = false;
}

/// Returns the middle of the left edge of the vehicle's card.
Vec2 WndTanksTree::PlaceOf(const IUIUnit& vehicle, const Grid& grid) const
{
    constexpr float firstRowY = -40, premiumGap = 20;
    // The other rows move down to leave room below a premium row: row 2 then lies at -40 - 2 * 230
    // - 20 = -520.
    const float gap = grid.hasPremiumRow && vehicle.TreePos() != 0 ? premiumGap : 0;
    return {ColumnX(vehicle.Level()),
        firstRowY - (vehicle.TreePos() - grid.minRow) * (m_itemSize.y + float(m_spacing)) - gap};
}

/// Returns a test for whether a vehicle's card is on the screen once the tree has scrolled to the selected vehicle.
std::function<bool(const IUIUnit&)> WndTanksTree::FirstView(const Grid& grid) const
{
    // Keeps its default value if the selected vehicle is not in the grid.
    Vec2 focus;
    for (const auto& [level, vehicles] : grid.levels)
        for (const Ref<IUIUnit>& vehicle : vehicles)
            if (vehicle->ID() == m_forceTank)
                focus = PlaceOf(*vehicle, grid);
    const Vec2 reach = Vec2{Rect().Width(), Rect().Height()};   // a whole screen, since the focus may be at its edge
    // The focus and the reach are copied but the grid is not, so the test must not outlive the
    // grid.
    return [=, this, &grid](const IUIUnit& vehicle) {
        const Vec2 distance = PlaceOf(vehicle, grid) - focus;
        return std::abs(distance.x) < reach.x && std::abs(distance.y) < reach.y;
    };
}

void WndTanksTree::PlaceCard(IUIUnit& vehicle, const Grid& grid)
{
    constexpr float dropHeight = 100;
    constexpr float firstDelay = 0.9f, laterDelay = 0.3f;   // s
    constexpr int tutorialStep = 6;

    Ref<ItemTankTree> card = m_itemsParent->AddChild(KELItem::TankTree, {}, vehicle.Name()).As<ItemTankTree>();
    card->pos = PlaceOf(vehicle, grid);
    // The card starts 100 above its place, and the Open animation below moves it to card->pos.
    card->Rect().SetAnchoredPosition({card->pos.x, card->pos.y + dropHeight});
    card->View().SetAnimationGlobalDelay(KELAnimationEvent::Open, m_firstUpdate ? firstDelay : laterDelay);
    card->View().SetAnimationValue(KELAnimationEvent::Open, KELAnimationType::Move, {card->pos.x, card->pos.y, 0, 0});
    card->View().SetIndex(vehicle.Level() - 1);
    card->Setup({Ref(vehicle)});
    card->OnJoySelect().Add(Bind<&WndTanksTree::OnItemSelect>(this));
    card->OnEyeToggled().Add(Bind<&WndTanksTree::OnItemEyeToggled>(this));
    m_items.push_back(card);
    if (vehicle.Name() == m_tutorialVehicle)
        card->SetTutorialID(tutorialStep);
    if (vehicle.ID() == m_focusTank && NIMBOManager::IsGamepad())
        card->JoyFocus();
    if (vehicle.ID() == m_forceTank)
    {
        // Cleared before the click, so that a later build does not select the same vehicle again
        // unless it is asked to.
        m_forceTank = noVehicle;
        m_forcedCard = card;
        card->View().Click();
    }
}
}
