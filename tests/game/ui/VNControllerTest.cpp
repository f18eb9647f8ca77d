/*
 * Checks what a window's controller does for its view: sounds, tutorial steps, the camera lock,
 * the search for a selectable, delayed calls and errors while it starts. Make writes a template
 * with the given fields and opens it. The tests then perform view events or kill the view, and
 * read the result from the recorded events or the fake services.
 */
#include "game/ui/framework/core/VNController.h"

#include "engine/base/objects/Creatable.h"
#include "engine/widgets/OpacityGroup.h"
#include "engine/widgets/Selectable.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/ui/framework/core/ICoach.h"
#include "tests/game/ui/UITest.h"

using namespace engine;
using namespace KV;

namespace
{
class FakeCoach final : public VNController, public virtual ICoach
{
public:
    int AwaitedElement() const override { return 3; }
    bool CanWait() const override { return false; }
};
// Makes the class known by its name, so that a template can contain a "FakeCoach".
ENGINE_CLASS(FakeCoach)
}

class VNControllerTest : public UITest
{
protected:
    /// Creates a controller from a new template.
    VNController& Make(const std::string& fields, const std::string& view = "")
    {
        // Each call takes the next member of the enum, so several controllers can be open in one
        // test. The counter is raised first, so the member at index 0 is never used.
        KELWindow window = Members<KELWindow>()[size_t(++m_made)];
        Window(window, R"("VNController": {)" + fields + "}", view);
        return *Open<VNController>(window);
    }

private:
    int m_made = 0;
};

TEST_F(VNControllerTest, SoundsOnce)
{
    struct Case
    {
        const char* what;
        const char* fields;
        bool isSelectable;
        std::vector<int> sounds;   // the number of sounds after the press, the click and the deselection
    };
    // The numbers are running totals. {0, 1, 2} means silence at the press, one sound at the click
    // that selects, and another at the deselection.
    const Case cases[] = {
        {"a button, when it is clicked", R"("sound": 4)", false, {0, 1, 1}},
        {"or when it is pressed", R"("sound": 4, "soundOnClick": false)", false, {1, 1, 1}},
        {"what can be selected, when it is", R"("sound": 4, "soundDeselect": 5)", true, {0, 1, 2}},
        {"or with the press before", R"("sound": 4, "soundOnClick": false, "soundAlways": true)", true, {1, 1, 1}},
        {"without a sound, never", "", false, {0, 0, 0}},
    };
    for (const Case& test : cases)
    {
        std::string selectable = test.isSelectable ? "true" : "false";
        KELView& view = Make(test.fields, R"("isSelectable": )" + selectable).View();
        // A new listener for each case starts the count at zero, after the window has opened.
        Listen();
        std::vector<int> sounds;
        for (KELViewEvent event : {KELViewEvent::MouseDown, KELViewEvent::Click, KELViewEvent::Deselect})
        {
            // No frame runs between the event and the count, so the sound must be requested within
            // Perform.
            view.Perform(event);
            sounds.push_back(Count(KELEvent::SoundRequestUI));
        }
        EXPECT_EQ(sounds, test.sounds) << test.what;
    }
}

TEST_F(VNControllerTest, AClickCompletesTheTutorialsStep)
{
    Listen();
    VNController& wanted = Make(R"("tutorialID": 3)");
    wanted.View().Perform(KELViewEvent::Click);
    // Without this wait, a completion that came late would escape the check for zero.
    Run(0.2);
    EXPECT_EQ(Count(KELEvent::TutorialStepComplete), 0) << "there is no coach";
    // The coach awaits element 3, which is the tutorialID of `wanted`.
    Window(KELWindow::Tutorial, R"("FakeCoach": {})");
    Open(KELWindow::Tutorial);
    Make(R"("tutorialID": 4)").View().Perform(KELViewEvent::Click);
    wanted.View().Click();
    Run(0.2);
    EXPECT_EQ(Count(KELEvent::TutorialStepComplete), 0) << "neither another one nor a click by code";
    // The same controller succeeds now, because the click arrives as a view event and not through
    // Click.
    wanted.View().Perform(KELViewEvent::Click);
    Run(0.2);
    EXPECT_EQ(PickByValue<int>(Last(KELEvent::TutorialStepComplete)), 3);
}

TEST_F(VNControllerTest, TheCameraIsFreeWhenNobodyLocksIt)
{
    VNController& first = Make(R"("cameraLock": true)");
    VNController& second = Make(R"("cameraLock": true)");
    // One of two locks remains, so the camera must stay locked until the second controller is gone
    // too.
    first.View().Kill();
    Frame();
    EXPECT_TRUE(ui->isCameraLocked);
    second.View().Kill();
    Frame();
    EXPECT_FALSE(ui->isCameraLocked);
}

TEST_F(VNControllerTest, FindSelectableSkipsNestedViews)
{
    // "Nested" comes first but has a view of its own, so its Selectable belongs to that view.
    // "Group" has none, so the search goes on inside it.
    Window(KELWindow::Ranks, R"("VNController": {}, "children": [
        { "name": "Nested", "KELView": { "type": "Item" }, "Selectable": {} },
        { "name": "Group", "children": [{ "name": "Own", "Selectable": {} }] }])");
    EXPECT_EQ(VNController::FindSelectable(Open(KELWindow::Ranks)->Here())->Here().Name, "Own");
}

TEST_F(VNControllerTest, ItsDelayedCallsEndWithIt)
{
    int calls = 0;
    VNController& stays = Make("");
    VNController& goes = Make("");
    // Both calls are due after 0.3 seconds and the run lasts 0.5, so a count of 1 means that the
    // killed controller's call was dropped. They refer to a local variable and must be over before
    // the test ends.
    stays.DelayedFunction(0.3f, [&] { ++calls; });
    goes.DelayedFunction(0.3f, [&] { ++calls; });
    goes.View().Kill();
    Run(0.5);
    EXPECT_EQ(calls, 1);
    // Alpha is limited to 1, so 1.7 ends up as 1.
    stays.SetAlpha(1.7f);
    EXPECT_EQ(stays.CanvasGroup()->Alpha(), 1);
}

TEST_F(VNControllerTest, ABattleResultThatLacksPanelsIsReported)
{
    Window(KELWindow::BattleResult,
        R"("WndBattleResult": { "panels": ["Arrow"], "buttonLeft": "Arrow", "buttonRight": "Arrow" },
        "children": [{ "name": "Arrow", "KELView": {}, "VNController": {} }])");
    // The expected messages are announced before the window opens, since opening it causes them.
    // The second contains the text of libstdc++'s range check for vectors, so it depends on that
    // library.
    Expect("some exception on Setup");   // without a battle
    Expect("some exception on Init: vector::_M_range_check");
    // Both exceptions are caught and reported, and the window still has its controller.
    EXPECT_TRUE(Open(KELWindow::BattleResult));
}
