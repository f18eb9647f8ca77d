/*
 * Checks what the battle interface shows about cars: plates, bars, damage numbers, the hit arrow,
 * chat lines, burning and the minimap. Each test enters a battle, puts cars at known places,
 * causes hits or events, lets game time run and then reads positions, fills and opacities from the
 * widgets. The run in between matters, because the interface follows the game with a delay and
 * some values are still moving. One disabled test measures instead of checking, and prints how
 * long plates stand in front of the player's car.
 */
#include "engine/base/Format.h"
#include "engine/input/Keyboard.h"
#include "engine/input/Pointer.h"
#include "engine/render/Camera.h"
#include "engine/widgets/LayoutRect.h"
#include "engine/widgets/OpacityGroup.h"
#include "engine/widgets/Text.h"
#include "game/battle/bonuses/BonusSpawnPoint.h"
#include "game/core/text/ShownName.h"
#include "game/devtools/trials/Autopilot.h"
#include "game/interfaces/battle/IBaseIndicator.h"
#include "game/interfaces/battle/IHPSystem.h"
#include "game/interfaces/battle/buffs/IBuffDispatcher.h"
#include "game/interfaces/multiplayer/ChatMessage.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/vehicles/IMainCamera.h"
#include "game/interfaces/vehicles/IUnitIndicator.h"
#include "game/ui/battle/common/BattleLookups.h"
#include "game/ui/battle/map/ItemIndicatorMap.h"
#include "game/ui/battle/map/WndBattleMiniMap.h"
#include "game/ui/battle/markers/ItemBattleTankIndicator.h"
#include "game/ui/battle/markers/WndBattleIndicators.h"
#include "tests/game/ui/battle/BattleScreensTest.h"

using namespace engine;
using namespace KV;

class MarkersTest : public BattleScreensTest
{
protected:
    // Finds the marker through the unit's indicator and dereferences it unchecked, so the unit
    // must have one. The player's own car has none.
    static KELView& MarkerOver(IUnitBehaviour& unit)
    {
        return WindowOf<WndBattleIndicators>(KELWindow::BattleIndicators).MarkerOf(unit.Indicator())->View();
    }
    // Works in canvas coordinates, so that parts of different markers can be tested for overlap.
    // The rectangle wants a corner and a size, not two corners.
    static Rectangle AreaOf(const LayoutRect& part)
    {
        const Bounds place = part.OnCanvas();
        return {place.Min.x, place.Min.y, place.Size().x, place.Size().y};
    }
    static Vec2 OnMinimap(const Ref<IIndicator>& indicator)
    {
        return WindowOf<WndBattleMiniMap>(KELWindow::BattleMiniMap).MarkerOf(indicator)->Rect().AnchoredPosition();
    }

    /// Returns as soon as the hit has arrived.
    void HitAndWait(IUnitBehaviour& victim, IUnitBehaviour& attacker, int damage)
    {
        // Read before the hit, which arrives some time after it is dealt. A damage of 0 would
        // never end the wait below.
        const int before = HitPoints(victim);
        Hit(victim, attacker, damage);
        Await("the hit", [&] { return HitPoints(victim) != before; });
        // Long enough for the interface to react, and short enough for the trailing bar and the
        // number to be caught before they are gone.
        Run(0.12);
    }
    bool ShowsNumber(const std::string& number)
    {
        // Compares whole texts, so "40" isn't found in "140".
        return std::ranges::count(VisibleTexts(KELWindow::BattleIndicators), number) > 0;
    }
};

TEST_F(MarkersTest, ShowDamageAndStayOnTheirCars)
{
    EnterQuietBattle(3);
    IUnitBehaviour& enemy = *Enemies()[0];
    IUnitBehaviour& ally = *Allies()[0];
    Park(enemy, {12, 0, 0});
    Park(ally, {-12, 0, 0});
    Run(2.5);

    HitAndWait(enemy, Me(), 40);
    const float share = enemy.Indicator()->Percent();
    EXPECT_TRUE(ShowsNumber("40"));
    EXPECT_FLOAT_EQ(FillOf(MarkerOver(enemy), "Filling"), share);
    EXPECT_GT(FillOf(MarkerOver(enemy), "ProgressDeltaHP"), share) << "the second bar trails";
    // By now the second bar has caught up with the first, and the number has vanished.
    Run(1.5);
    EXPECT_FLOAT_EQ(FillOf(MarkerOver(enemy), "ProgressDeltaHP"), share);
    EXPECT_FALSE(ShowsNumber("40"));

    HitAndWait(ally, enemy, 41);
    EXPECT_LT(FillOf(MarkerOver(ally), "Filling"), 1);
    // The number is shown for the player's own hit above, but not for one that an enemy lands on
    // an ally.
    EXPECT_FALSE(ShowsNumber("41"));
    // The amount is damage, so a negative one heals and appears with a plus sign. It comes after
    // the loss of 40.
    enemy.HPSystem()->ChangeHitPoints(-25, enemy.OwnerID(), false);
    EXPECT_TRUE(RunUntil([&] { return ShowsNumber("+25"); }, 1));

    IMainCamera& camera = Service<IMainCamera>();
    const auto distance = [&] {
        return Distance(camera.Camera().Here().Position(), ally.Indicator()->IndicatorPointPosition());
    };
    // Moves the ally off in half-metre steps until it is 60 m from the camera, not from the car.
    // Scale and opacity depend on that distance, so the narrow tolerances below need the small
    // step.
    for (float z = 0; distance() < 60; z += 0.5f)
        Park(ally, {-12, 0, z});
    Run(2.5);
    // The marker's scale contains this factor: 1.2 on the marker is 0.8 without it.
    constexpr float desktopScale = 1.5f;
    EXPECT_NEAR(MarkerOver(ally).Here().LocalScale().x / desktopScale, 0.8, 0.005);
    EXPECT_NEAR(MarkerOver(ally).Here().Get<OpacityGroup>()->Alpha(), 0.94, 0.005);

    Place(Me(), {0, 0, -6});
    // Steering turns the car and moves the view, so the markers have to keep up with points that
    // shift on the canvas in every frame.
    Keyboard::Set(Key::D, true);
    for (int check = 0; check < 10; ++check)
    {
        Run(0.1);
        for (IUnitBehaviour* unit : {&enemy, &ally})
            EXPECT_LT(Distance(MarkerOver(*unit).Rect().AnchoredPosition(),
                          Service<IUI>().WorldToCanvasPoint(unit->Indicator()->IndicatorPointPosition(), camera)),
                1.1f);
    }
}

TEST_F(MarkersTest, OfCarsThatStandCloseTogetherDontHideEachOther)
{
    EnterQuietBattle(3);
    // The order matters: parkAt gives the place with the same index to each car.
    const std::vector<Unit> crowd{Enemies()[0], Enemies()[1], Allies()[0]};
    const auto plateOver = [](const Unit& unit) { return AreaOf(MarkerOver(*unit).GetWidget("Plate")->Rect()); };
    const auto parkAt = [&](const std::vector<Vec3>& places) {
        for (size_t i = 0; i < crowd.size(); ++i)
            Park(*crowd[i], places[i]);
        Run(1);
    };

    Park(Me(), {0, 0, 0});
    // The three cars and the player's own form a square of 4 m, close enough for plates to
    // collide.
    parkAt({{4, 0, 0}, {0, 0, 4}, {4, 0, 4}});
    // Taking only lower indices compares each pair once: 1 with 0, then 2 with 0 and 1.
    for (size_t i = 0; i < crowd.size(); ++i)
        for (size_t other = 0; other < i; ++other)
            EXPECT_FALSE(plateOver(crowd[i]).Touches(plateOver(crowd[other])));
    Picture("crowd");

    // With 20 m between each car and the centre nothing collides, and the raised part of each
    // marker must sink back to exactly 0.
    parkAt({{20, 0, 0}, {-20, 0, 0}, {0, 0, -20}});
    for (const Unit& unit : crowd)
        EXPECT_EQ(MarkerOver(*unit).Here().Find("Lifted")->LocalPosition().y, 0) << "back on its car";
}

TEST_F(MarkersTest, TheOwnCarHasNoPlateAndThoseInFrontOfItFade)
{
    EnterQuietBattle(1);
    IUnitBehaviour& enemy = *Enemies()[0];
    const auto opacityOver = [](IUnitBehaviour& unit) {
        return MarkerOver(unit).Here().Find("Lifted")->Get<OpacityGroup>()->Alpha();
    };
    // Five metres towards negative z, where the enemy's plate comes to stand over the player's car
    // on the screen.
    Park(enemy, Me().Position() - Vec3{0, 0, 5});
    Run(1);
    Picture("plate-over-own-car");
    EXPECT_LT(opacityOver(enemy), 0.5f);
    // Asks for the marker directly, since MarkerOver would dereference the empty result.
    EXPECT_FALSE(WindowOf<WndBattleIndicators>(KELWindow::BattleIndicators).MarkerOf(Me().Indicator()));
    Park(enemy, Me().Position() + Vec3{15, 0, 0});
    Run(1);
    EXPECT_EQ(opacityOver(enemy), 1);
}

/// A figure, not a check: run it with --gtest_also_run_disabled_tests.
TEST_F(MarkersTest, DISABLED_TimeOfPlatesInFrontOfTheOwnCar)
{
    constexpr int battles = 8;
    constexpr float carRadius = 1.5f, frame = 0.05f;
    // Seconds of game time. Hidden is a part of covered, which is a part of alive.
    float alive = 0, covered = 0, hidden = 0;
    StartInHangar();
    for (int battle = 0; battle < battles; ++battle)
    {
        LoadBattle();
        MakeObject().Add<Trials::Autopilot>();
        Await(
            "the start", [] { return Battle().BattleStarted(); }, 60);
        IMainCamera& camera = Service<IMainCamera>();
        const auto onCanvas = [&](Vec3 point) { return Service<IUI>().WorldToCanvasPoint(point, camera); };
        while (!Battle().BattleEnded())
        {
            Run(frame);
            const Unit own = Battle().CurrentUnit();
            // Frames without a living car or without the markers' window count neither as alive
            // nor as covered.
            if (!own || own->IsDestroyed() || !KELGUI::WindowExists(KELWindow::BattleIndicators))
                continue;
            alive += frame;
            const Vec2 middle = onCanvas(own->Position());
            // The car is taken as a circle. Its radius on the canvas comes from a point 1.5 m to
            // the camera's right, so it shrinks with distance as the car does.
            const float radius =
                Distance(middle, onCanvas(own->Position() + camera.Camera().Here().Right() * carRadius));
            // The strongest opacity among the plates that touch the circle; 0 means that none
            // does.
            float alpha = 0;
            for (const std::vector<Unit>& side : {Allies(), Enemies()})
                for (const Unit& unit : side)
                {
                    const auto marker =
                        WindowOf<WndBattleIndicators>(KELWindow::BattleIndicators).MarkerOf(unit->Indicator());
                    if (!marker)
                        continue;
                    const LayoutRect& plate = marker->View().GetWidget("Plate")->Rect();
                    const LayoutRect& lifted = LayoutRect::Of(*marker->Here().Find("Lifted"));
                    const float scale = marker->Here().LocalScale().x;
                    // Lower left corner of the plate. Offsets inside the marker grow with its
                    // scale, while the marker's own position doesn't. With the marker at (300,
                    // 200), offsets adding up to (0, 20), a width of 100 and a scale of 1.5, the
                    // corner is (225, 230).
                    const Vec2 corner = marker->Rect().AnchoredPosition() +
                        (lifted.AnchoredPosition() + plate.AnchoredPosition() - Vec2{plate.Width() / 2, 0}) * scale;
                    // The point of the plate nearest to the car's middle; a middle inside the
                    // plate is its own nearest point. In the example above a middle at (300, 200)
                    // gives (300, 230), 30 away, so a radius of 40 counts as covered.
                    const Vec2 nearest{Limit(middle.x, corner.x, corner.x + plate.Width() * scale),
                        Limit(middle.y, corner.y, corner.y + plate.Height() * scale)};
                    if (Distance(nearest, middle) < radius)
                        alpha = std::max(alpha, lifted.Here().Get<OpacityGroup>()->Alpha());
                }
            // A plate faded to 0.3 counts as covering the car but not as hiding it.
            covered += alpha > 0 ? frame : 0;
            hidden += alpha > 0.5f ? frame : 0;
        }
        ReturnToHangar();
        Run(1);
        // The result doesn't have to be open here, and the key is pressed only if it is.
        if (KELGUI::WindowExists(KELWindow::BattleResult))
            Press(Key::Esc);
        Run(1);
    }
    std::cout << Format(
        "{0:F0} s alive; plates of others stand over the own car for {1:F2} %, and hide it for {2:F2} %\n", alive,
        100 * covered / alive, 100 * hidden / alive);
}

TEST_F(MarkersTest, DamageNumbersInQuickFireDontCoverEachOther)
{
    EnterQuietBattle(1);
    IUnitBehaviour& enemy = *Enemies()[0];
    Park(enemy, {12, 0, 0});
    Run(1);
    size_t mostAtOnce = 0;
    for (int frame = 0; frame < 60; ++frame)
    {
        // A hit every 8 frames of 0.02 s is one every 0.16 s, 8 in all. Adding the frame makes the
        // amounts differ: 10, 18, 26 and so on to 66.
        if (frame % 8 == 0)
            enemy.HPSystem()->ChangeHitPoints(10 + frame, Me().OwnerID(), false);
        Run(0.02);
        std::vector<Rectangle> numbers;
        for (const Ref<KELView>& child : MarkerOver(enemy).Children())
            if (child->Here().Name.starts_with("FlyingDamage"))
                numbers.push_back(AreaOf(child->Rect()));
        for (size_t i = 0; i < numbers.size(); ++i)
            for (size_t other = 0; other < i; ++other)
                EXPECT_FALSE(numbers[i].Touches(numbers[other]));
        mostAtOnce = std::max(mostAtOnce, numbers.size());
    }
    // Without several numbers on the screen at once, the check for overlaps would pass without
    // testing anything.
    EXPECT_GT(mostAtOnce, 2u);
}

TEST_F(MarkersTest, AChatLineOverACarHasAPlateBehindIt)
{
    EnterQuietBattle(3);
    IUnitBehaviour& ally = *Allies()[0];
    // Both widgets exist before there is a message and are only shown and hidden, so the
    // references stay good for the whole test.
    const KELWidget& plate = *MarkerOver(ally).GetWidget("ChatPlate");
    const KELWidget& line = *MarkerOver(ally).GetWidget("ChatMessage");
    KELGUI::Event(KELEvent::ChatMessage,
        {"Wrench", "chat_text", "Going round the left", Me().Team(), true, ChatMessage::TextMessage, ally.Indicator()});
    Run(1);
    EXPECT_GT(plate.Alpha(), 0.5f);
    // The plate has to reach beyond the text at its full width.
    EXPECT_GT(plate.Rect().Width(), line.Text()->PreferredWidth());
    Run(2.5);
    EXPECT_EQ(plate.Alpha(), 0);
    EXPECT_FALSE(line.Rect().Here().IsActive());
}

TEST_F(MarkersTest, AHitShowsItsDirectionAndWarnsFromAFifthOfTheHealthOn)
{
    EnterQuietBattle(3);
    IUnitBehaviour& enemy = *Enemies()[0];
    Park(enemy, {15, 0, -6});
    KELView& window = View(KELWindow::BattleIndicators);
    const int full = HitPoints(Me());

    // Leaves 21 % of the health, just above the limit: of 500 hit points 395 go and 105 stay.
    // Multiplying before dividing matters, as 21 / 100 alone is 0 in integers.
    HitAndWait(Me(), enemy, full - full * 21 / 100);
    EXPECT_TRUE(IsShown(window, "Arrow"));
    // The arrow points along its own up axis, so an x close to 1 means right on the screen.
    EXPECT_GT(window.GetWidget("Arrow")->Rect().Here().Up().x, 0.99f) << "it points right";
    EXPECT_NEAR(
        WindowOf<WndBattleIndicators>(KELWindow::BattleIndicators).AttackPositionUpdateTime(), Time().Time(), 0.3);
    EXPECT_FALSE(IsShown(window, "Warning"));
    EXPECT_TRUE(ShowsText(KELWindow::BattleEquipment, std::to_string(HitPoints(Me())) + "/" + std::to_string(full)));

    // Leaves exactly a fifth, 100 of 500, which shows that the limit itself already warns.
    HitAndWait(Me(), enemy, HitPoints(Me()) - full / 5);
    EXPECT_TRUE(IsShown(window, "Warning"));
    EXPECT_NEAR(FillOf(View(KELWindow::BattleCenter, "Middle/Arcs"), "ProgressHP"), 0.2, 0.001);

    Kill(Me(), enemy);
    ASSERT_TRUE(RunUntilOpen(KELWindow::UnitSelection));
    Run(0.5);
    ChooseCar(Tinhorn);
    ASSERT_TRUE(RunUntilClosed(KELWindow::UnitSelection));
    // The window outlives the car, so anything still shown from the last one would be found here.
    Run(1.5);
    EXPECT_FALSE(IsShown(window, "Warning")) << "the next car starts without the warning";
    EXPECT_FALSE(IsShown(window, "Arrow"));
}

TEST_F(MarkersTest, ABarrelsHitPointsToTheBarrelAndAWreckByABarrelIsListed)
{
    EnterQuietBattle(1);
    const std::string own = ShownName(Me().Indicator()->Nick());
    for (const char* name : {"Barrels/0", "Barrels/1"})
    {
        auto barrel = FindObject("Bonuses")->Find(name)->Get<Dustline::BonusSpawnPoint>();
        Await("the barrel", [&] { return bool(barrel->CurrentBonus()); });
        // Checked before each blast, so that the message found at the end can only come from a
        // barrel.
        EXPECT_FALSE(ShowsText(KELWindow::BattleChatMessage, "is wrecked"));
        // Puts the car 7 m to the left of the barrel and turns it by 90 degrees to face it. The
        // blast then has to come within 4 s without any input.
        Place(Me(), OnPlane(barrel->DestinationPoint(), Vec3::Up) - Vec3::Right * 7, 90);
        Await(
            "the blast", [&] { return !barrel->CurrentBonus(); }, 4);
        Run(0.5);
        // The first barrel may already wreck the car, and then there is nothing left to place or
        // hit.
        if (Me().IsDestroyed())
            break;
        EXPECT_GT(View(KELWindow::BattleIndicators).GetWidget("Arrow")->Rect().Here().Up().x, 0.9f);
        // Brings the car down to 100 hit points, so that the second barrel can wreck it.
        Hit(Me(), *Enemies()[0], HitPoints(Me()) - 100);
    }
    EXPECT_TRUE(ShowsText(KELWindow::BattleChatMessage, own));
    EXPECT_TRUE(ShowsText(KELWindow::BattleChatMessage, "is wrecked"));
}

TEST_F(MarkersTest, FireShowsOnTheMarkerAndInThePanelUntilItEnds)
{
    constexpr int fire = 3;
    EnterQuietBattle(1);
    IUnitBehaviour& enemy = *Enemies()[0];
    // Both cars burn because each shows one half of it: the enemy has a marker, and the player's
    // car has the panel.
    for (IUnitBehaviour* burning : {&Me(), &enemy})
        Service<IBuffDispatcher>().AddBuff(burning->BuffController(), enemy.OwnerID(), fire, 0, false, false);
    Run(1.5);
    EXPECT_TRUE(IsShown(MarkerOver(enemy), "IconFire"));
    // Held as a Ref, so that the last check can see that the cell itself is gone and not merely
    // hidden.
    Ref<KELController> cell = KELGUI::GetController(KELItem::BattleDebuf, -1);
    ASSERT_TRUE(cell);
    EXPECT_FLOAT_EQ(FillOf(cell->View(), "Progress"), 1.f / 3);
    Picture("fire");

    Run(4);
    EXPECT_FALSE(IsShown(MarkerOver(enemy), "IconFire"));
    EXPECT_FALSE(cell);
}

TEST_F(MarkersTest, ANewCarAppearsOnTheMinimapAtItsPlace)
{
    EnterQuietBattle(3);
    Kill(Me(), *Enemies()[0]);
    ASSERT_TRUE(RunUntilOpen(KELWindow::UnitSelection));
    ChooseCar(Tinhorn);
    const WndBattleMiniMap& map = WindowOf<WndBattleMiniMap>(KELWindow::BattleMiniMap);
    // Right after the choice the current unit may be missing or still be the wreck, so both are
    // ruled out before the marker is looked up.
    const auto isMarked = [&] {
        const Unit car = Battle().CurrentUnit();
        return car && !car->IsDestroyed() && map.MarkerOf(car->Indicator());
    };
    ASSERT_TRUE(RunUntil(isMarked));
    EXPECT_LT(Distance(OnMinimap(Me().Indicator()), WndBattleMiniMap::ToMinimap(Me().Position())), 5);
}

TEST_F(MarkersTest, TheMinimapHasNorthUpAndCallsOutTheClickedCell)
{
    EnterQuietBattle(1);
    // The map shows 160 m on 360 units, which makes 2.25 units per metre.
    constexpr float unitsPerMetre = 360.f / 160;
    Park(Me(), {40, 0, -60});
    Run(0.2);
    // Positions count from the corner at x = 80, z = 80, hence 80 less on both axes: (40, -60)
    // becomes (-40, -140) metres or (-90, -315) units. A larger z lies higher on the map.
    EXPECT_LT(Distance(OnMinimap(Me().Indicator()), Vec2{-40, -140} * unitsPerMetre), 1);
    const auto bases = IndicatorsOf(Service<IUI>(), KELWindow::BattleCaptureBases);
    ASSERT_EQ(bases.size(), 2u);
    for (const Ref<IIndicator>& base : bases)
        EXPECT_LT(Distance(OnMinimap(base), Vec2{base->Position().x - 80, -80} * unitsPerMetre), 1);

    SceneObject& picture = View(KELWindow::BattleMiniMap, "Frame/PanelForClick").Here();
    SceneObject& cellC4 = MakeObject("C4", picture);
    // Cells are 36 units wide. C is the third row and 4 the fifth column, as columns count from 0,
    // so the cell's middle is 4.5 cells from the left and 2.5 from the top: (-18, 90) from the
    // map's centre.
    LayoutRect::Of(cellC4).SetAnchoredPosition({-180 + 4.5f * 36, 180 - 2.5f * 36});
    Keyboard::Set(Key::LeftAlt, true);
    Run(2);
    Click(cellC4);
    EXPECT_TRUE(RunUntil([&] { return ShowsText(KELWindow::BattleChatMessage, "Look at square C4"); }, 10));
    Ref<SceneObject> mark = picture.Find("Background/BattleMapIndicatorWarning");
    ASSERT_TRUE(mark);
    // The mark is placed by the cell's upper left corner, counted from that of the map: 144 to the
    // right and 72 down.
    EXPECT_EQ(LayoutRect::Of(*mark).AnchoredPosition(), (Vec2{4 * 36, -2 * 36}));
}
