/*
 * Guides the player through one tutorial step at a time by lifting the step's controls, pointing
 * an arrow at the last of them and moving the coach out of the way. OnSetup clears the previous
 * step, reads the new one and starts the routine Point, which waits until the controls are at
 * rest. Point then sets m_pointedAt and m_isWaitingForClick, on which gamepad clicks and the
 * reaction to a new resolution depend. Clear stops the routine and resets this state, so it has to
 * run before a new element is set.
 */
#include "game/progression/windows/WndTutorial.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/Routine.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"
#include "engine/widgets/LayoutRect.h"
#include "engine/widgets/OpacityGroup.h"
#include "engine/widgets/Sprite.h"
#include "game/interfaces/data/IUIUnit.h"
#include "game/interfaces/data/TankOwner.h"
#include "game/interfaces/progression/tutorial/ArrowSides.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/KELAnimationEvent.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/interfaces/vehicles/ButtonKey.h"
#include "game/progression/windows/WndCoach.h"
#include "game/ui/framework/views/DeliberatePress.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"
#include "game/ui/framework/views/KELWidget.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(WndTutorial)

struct WndTutorial::Animation
{
    static constexpr auto coachLeaves = KELAnimationEvent::Custom2;
    static constexpr auto coachReturns = KELAnimationEvent::Custom3;
    static constexpr auto bobArrow = KELAnimationEvent::Custom4;
};

namespace
{
constexpr int elementClickedTwice = 7;   // stays lifted from one step to the next
// For these elements Point skips MakeWayFor, so the coach stays where he is.
constexpr int elementsWithCoachInPlace[] = {5, 6, 7, 13};

/// Returns whether the controls have finished opening. A control lifted earlier would slide out of its frame.
bool AreAtRest(const std::vector<Ref<VNController>>& controls)
{
    // An empty list counts as not at rest, so Point goes on waiting for controls that don't exist
    // yet. Only the last control is tested, the one that gets the arrow.
    return !controls.empty() && controls.back()->View().IsOpened() && !controls.back()->View().IsAnimating();
}
}

void WndTutorial::Fields(FieldList& fields)
{
    WndCoach::Fields(fields);
    fields("btnAction", m_btnAction)("arrowParent", m_arrowParent)("upperY", m_upperY)("lowerY", m_lowerY);
}

void WndTutorial::Init()
{
    if (Ref<IUIUnit> unit = m_ui->CurrentUnit())
        View().SetWidget("Background", NIMBOTools::LoadResourceSprite("Coach_" + NameOf(unit->Bloc())));
}

void WndTutorial::OnSetup(KELParams& param)
{
    // Comes first because it resets the element to noElement and stops the routine of the step
    // before.
    Clear();
    SetCurrentElement(param.GetLast<int>());
    const std::vector<std::string> texts = param.GetList<std::string>();
    // With several strings the text is the last but one: {"Hello", "Start"} gives "Hello". "Start"
    // therefore has to follow the text.
    View().SetWidget("Text", texts.size() > 1 ? texts[texts.size() - 2] : param.String());
    m_arrowSide = param.GetLast<ArrowSides>();
    m_canWait = param.Contains(std::string("Start"));
    m_btnAction->View().SetWidget("Text", m_canWait ? "UI_NotNow" : "UI_SkipLesson");
    const float delay = param.Float();
    View().SetAnimationGlobalDelay(KELAnimationEvent::Open, delay);   // until he comes, the player sees the page
    // Gets the same delay as the opening animation, so the search for the controls begins when the
    // coach starts to appear. The handle is kept for Clear to stop it.
    m_pointing = RunRoutine(Point(m_element, delay));
}

void WndTutorial::KELEventHandler(KELEvent event, KELParams& param)
{
    WndCoach::KELEventHandler(event, param);
    if (event == KELEvent::TutorialStepComplete && param.Int() == m_element && param.Int() != elementClickedTwice)
        Clear();
    // Until m_pointedAt is set there is no arrow to correct: Point is still waiting and will
    // measure the controls after the change.
    if (event == KELEvent::ResolutionChanged && m_pointedAt)
        PointAnew();
    // Input counts only at full opacity, so a press while the window is faded or fading neither
    // clicks nor skips.
    const bool isSeen = View().Here().Get<OpacityGroup>()->Alpha() == 1;
    if (event != KELEvent::Input || KELGUI::WindowExists(KELWindow::MessageBox) || !isSeen)
        return;
    if (param.Get<ButtonKey>() == ButtonKey::UIFocus)
        ClickForGamepad();
    else if (param.Get<ButtonKey>() == ButtonKey::Esc)
        DeliberatePress::Click(m_btnAction->View());
}

void WndTutorial::Clear()
{
    WndCoach::Clear();
    // A routine left running would lift the old controls and set m_pointedAt again after the
    // reset.
    StopRoutine(m_pointing);
    m_pointedAt = {};
    m_isWaitingForClick = false;
    m_arrowParent->Here().SetActive(false);
    SetCurrentElement(noElement);
}

void WndTutorial::SetCurrentElement(int elementID)
{
    // Only a change is logged. Clear passes noElement through here, so the end of a step is logged
    // as well.
    if (std::exchange(m_element, elementID) != elementID)
        LogElement(elementID);
}

void WndTutorial::OnChildClick(const KELViewEventArgs&) { SendSkip(); }

Routine WndTutorial::Point(int elementID, float delay)
{
    constexpr double patienceSeconds = 3;
    co_await Seconds(delay);
    // The limit starts after the delay: with a delay of 2 s the wait ends 5 s after the start at
    // the latest, and the step goes on with whatever controls there are.
    const double giveUp = Time().Time() + patienceSeconds;
    while (!AreAtRest(FindControls(elementID)) && Time().Time() < giveUp)
        co_await NextFrame();

    // Looked up afresh, since the loop kept none of its lists and the wait may have ended by time
    // with no control found.
    const std::vector<Ref<VNController>> controls = FindControls(elementID);
    for (const Ref<VNController>& control : controls)
        Lift(*control);
    // Set before the return for an empty list, so that a gamepad press can still skip a step
    // without controls.
    m_isWaitingForClick = true;
    if (controls.empty() || !controls.back()->View().IsEnabled())
        m_btnAction->View().Enable();   // nothing can be clicked, so skipping is the only way on
    if (controls.empty())
        co_return;
    VNController& last = *controls.back();
    ShowArrow(last.Rect());
    if (!std::ranges::count(elementsWithCoachInPlace, elementID))
        MakeWayFor(last.Rect());
    // Nothing is awaited after the controls are lifted, so no other code sees them lifted while
    // this is still unset.
    m_pointedAt = last;
}

/// A lifted control keeps its distance from the middle, which may lead out of a narrower screen.
void WndTutorial::PointAnew()
{
    // Clear resets m_element, so the number has to be saved first.
    const int elementID = m_element;
    Clear();
    SetCurrentElement(elementID);
    m_pointing = RunRoutine(Point(elementID, 0));
}

/// Clicks the control and reports the step, which only mouse clicks do by themselves. Skips when nothing is clickable.
void WndTutorial::ClickForGamepad()
{
    constexpr float reportDelay = 0.1f;   // as after the mouse's click
    // A press that comes too early returns before the exchange and leaves the flag set, so a later
    // press still works. The accepted press clears it, and further ones do nothing.
    const bool isTooEarly = m_pointedAt && !DeliberatePress::Counts(m_pointedAt->Here());
    if (isTooEarly || !std::exchange(m_isWaitingForClick, false))
        return;
    // Once emptied, a change of resolution no longer starts the pointing again for a step that has
    // been clicked.
    Ref<VNController> control = std::exchange(m_pointedAt, {});
    if (!control || !control->View().IsEnabled())
        return m_btnAction->View().Click();
    control->View().Click();
    KELGUI::Event(KELEvent::TutorialStepComplete, {control->TutorialID()}, reportDelay);
}

void WndTutorial::ShowArrow(const LayoutRect& control)
{
    constexpr float distance = 100;
    struct Side
    {
        Vec2 direction;
        float degrees;
    };
    static const std::map<ArrowSides, Side> sides = {
        {ArrowSides::Left, {{-1, 0}, 180}},
        {ArrowSides::Right, {{1, 0}, 0}},
        {ArrowSides::Top, {{0, 1}, 90}},
        {ArrowSides::Bottom, {{0, -1}, -90}},
    };
    // Throws for a side that has no entry in the map, so a new value of ArrowSides needs one here.
    const Side& side = sides.at(m_arrowSide);
    // Half the control's size plus the distance: for a control 200 wide, Left gives -(100 + 100) =
    // -200 across and 0 up, counted from the control's middle.
    const Vec2 way{
        side.direction.x * (control.Width() / 2 + distance), side.direction.y * (control.Height() / 2 + distance)};
    m_arrowParent->SetAnchoredPosition(control.AnchoredPosition() + control.Rect().Centre() + way);
    m_arrowParent->Here().SetLocalAngles({0, 0, side.degrees});
    m_arrowParent->Here().SetActive(true);
    View().PlayAnimation(Animation::bobArrow);
}

/// The coach goes to the half of the screen in which the control isn't.
void WndTutorial::MakeWayFor(const LayoutRect& control)
{
    constexpr float alternativeLayoutY = -130;
    // With the default heights, a control at y = 120 sends the coach to -780 and one at y = -120
    // sends him to -200. The alternative layout has a single height for both.
    m_instructorY = IsBq() ? alternativeLayoutY : control.AnchoredPosition().y > 0 ? m_lowerY : m_upperY;
    if (View().GetWidget("Background")->Position().y != m_instructorY)
        View().PlayAnimation(Animation::coachLeaves);
}

void WndTutorial::OnViewAnimationCompleted(KELController& controller, KELAnimationEvent event)
{
    // The coach changes height between leaving and returning. The end of coachReturns must not
    // pass this test, or he would be moved again.
    if (&controller != this || event != Animation::coachLeaves)
        return;
    View().GetWidget("Background")->SetPosY(m_instructorY);
    View().PlayAnimation(Animation::coachReturns);
}
}
