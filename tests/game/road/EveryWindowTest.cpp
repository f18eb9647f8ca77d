#include "engine/resources/Resources.h"
#include "engine/resources/Template.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/ui/framework/core/KELController.h"
#include "game/ui/framework/views/KELView.h"
#include "tests/game/road/BattleTest.h"

using namespace engine;
using namespace KV;

namespace
{
using enum KELWindow;

bool BelongsToBattle(KELWindow window)
{
    constexpr KELWindow others[] = {UnitSelection, EndBattle, CruiseControl, WndBattleConsumablesCompact, WndBattleFeedbackHit};
    const bool isNamedSo = NameOf(window).starts_with("Battle") && window != BattleResult && window != BattleSlots;
    return isNamedSo || std::ranges::count(others, window) > 0;
}

/// What a window can't be opened without.
ValueList ParametersOf(KELWindow window)
{
    switch (window)
    {
    default:
        return {};
    }
}

/// Opens and closes every shipped window. Whatever it asks for and the content lacks is an error line.
class EveryWindowTest : public BattleTest
{
protected:
    void OpenAll(bool ofBattle)
    {
        for (KELWindow window : Members<KELWindow>())
        {
            const bool hasTemplate = window != None && Resources::Load<Template>("UI/Windows/" + NameOf(window));
            if (hasTemplate && BelongsToBattle(window) == ofBattle && !KELGUI::WindowExists(window))
                OpenAndClose(window);
        }
    }

    void OpenAndClose(KELWindow window)
    {
        SCOPED_TRACE(NameOf(window));
        ASSERT_TRUE(KELGUI::Show(window, ParametersOf(window)));
        const Ref<KELController> controller = KELGUI::GetWindowController(window);
        Run(0.6);
        KELGUI::Hide({window});
        EXPECT_TRUE(RunUntil([&] { return !controller; }, 3)) << "its closing animation never ends";
    }
};
}

TEST_F(EveryWindowTest, OpensInTheHangar)
{
    StartInHangar();
    OpenAll(false);
}

TEST_F(EveryWindowTest, OpensInABattle)
{
    SetBots(1);
    EnterBattle();
    Truce();
    OpenAll(true);
}
