#pragma once

#include "engine/widgets/Graphic.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/ui/framework/core/KELController.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELWidget.h"
#include "tests/game/road/BattleTest.h"
#include "tests/game/road/WithGamepad.h"

/// A real battle, seen through its windows.
class BattleScreensTest : public WithGamepad<BattleTest>
{
protected:
    template<class T> static T& WindowOf(KV::KELWindow window)
    {
        return *KV::KELGUI::GetWindowController(window).As<T>();
    }
    static std::string TextOf(const KV::KELView& view, const char* widget) { return view.GetWidget(widget)->Content(); }
    static float FillOf(const KV::KELView& view, const char* widget) { return view.GetWidget(widget)->Fill(); }
    static bool IsShown(const KV::KELView& view, const char* widget)
    {
        return view.GetWidget(widget)->Widget().Here().IsActiveInTree() && view.GetWidget(widget)->Alpha() > 0;
    }

    /// Enters a battle and waits for its display. Nobody moves or does damage, and the own car stands at the origin.
    void EnterQuietBattle(int bots)
    {
        SetBots(bots);
        EnterBattle();
        ASSERT_TRUE(RunUntilOpen(KV::KELWindow::BattleCenter));
        Truce();
        Park(Me(), {0, 0, -6});
        Run(0.5);
    }
};
