/*
 * Moves controls out of their windows onto the coach and later returns them. Lift leaves a
 * placeholder for each control and notes its layout in m_lifted; PutBack works through that list
 * and empties it, so a second call, as on closing and then on destruction, finds nothing left to
 * return. One routine makes the frames pulse until PutBack stops it.
 */
#include "game/progression/windows/WndCoach.h"

#include "engine/resources/Fields.h"
#include "engine/scene/Routine.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"
#include "engine/widgets/LayoutRect.h"
#include "game/interfaces/ui/KELDebug.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/interfaces/vehicles/ButtonKey.h"
#include "game/interfaces/vehicles/ButtonMode.h"

using namespace engine;

namespace KV
{
void WndCoach::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("shine", m_shine)("shineMargin", m_shineMargin);
}

void WndCoach::KELEventHandler(KELEvent event, KELParams& param)
{
    if (event == KELEvent::TutorialComplete)
        Clear();
    else if (event == KELEvent::WindowOpened)
    {
        // Both go to the end of the order, so the message box must move second to lie on top.
        Here().MoveToIndex(-1);
        KELGUI::SetWindowSiblingIndex(KELWindow::MessageBox, -1);   // under the sheet nobody could answer it
    }
}

void WndCoach::OnViewClose()
{
    EnableEvents(false);   // the next step may have a new coach while this one fades
    Clear();
}

void WndCoach::OnViewDestroy() { PutBack(); }

void WndCoach::Clear() { PutBack(); }

void WndCoach::SendSkip() { KELGUI::Event(KELEvent::Button, {ButtonKey::SkipTutor, ButtonMode::Down}); }

std::vector<Ref<VNController>> WndCoach::FindControls(int elementID)
{
    if (elementID == noElement)   // the number of every ordinary control
        return {};
    std::vector<Ref<VNController>> controls = NIMBOTools::GetTutorialController(elementID);
    std::erase_if(controls, [](const Ref<VNController>& control) { return !control->Here().IsActiveInTree(); });
    return controls;
}

void WndCoach::LogElement(int elementID) { KELDebug::Log(KELDebug::Source::Temp, "TUTORIAL ID SET TO {0}", elementID); }

/// The control keeps its place and size on the screen, and its controller's parent, which hears its clicks as before.
void WndCoach::Lift(VNController& control)
{
    LayoutRect& rect = control.Rect();
    // Place and size are read first, as the new parent and anchors would change them.
    const Vec3 place = control.Here().Position();
    const Vec2 size = rect.Size();
    SceneObject& placeholder = MakeObject("Placeholder", control.Here().Parent());
    LayoutRect::Of(placeholder).SetSizeDelta(size);
    placeholder.MoveToIndex(control.Here().SiblingIndex());
    m_lifted.push_back(
        {control, placeholder, rect.AnchorMin(), rect.AnchorMax(), rect.SizeDelta(), rect.AnchoredPosition3()});
    control.Here().SetParent(Here());
    // With both anchors at one point the size no longer depends on the parent's, so the size delta
    // is the whole size.
    rect.SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
    rect.SetSizeDelta(size);
    control.Here().SetPosition(place);

    // The list already includes this control. With two frames the second control takes frame 1,
    // and a third gets none, as 3 <= 2 fails.
    if (m_lifted.size() <= m_shine.size() && control.TutorialShine())
        Frame(*m_shine[m_lifted.size() - 1], control);
}

/// The frame stays a child of the coach, so it outlives a control that is destroyed.
void WndCoach::Frame(LayoutRect& frame, VNController& control)
{
    constexpr float swell = 1.1f;
    const LayoutRect& rect = control.Rect();
    // Lift must have moved the control first, so that its position is measured on the coach.
    frame.SetAnchoredPosition(rect.AnchoredPosition() + rect.Rect().Centre());
    // The margin is added on both sides: with a margin of 30, a control 200 wide gets a frame of
    // 260.
    frame.SetSizeDelta(rect.Size() + Vec2{m_shineMargin, m_shineMargin} * 2);
    frame.Here().SetActive(true);
    // One routine scales all the frames, so the control framed last decides whether their width
    // swells too.
    StopRoutine(m_pulse);
    m_pulse = RunRoutine(Pulse({control.TutorialShineScale() ? swell : 1, swell, 1}));
}

Routine WndCoach::Pulse(Vec3 scale)
{
    constexpr float radiansPerSecond = 4;
    for (float phase = 0;; phase += Time().FrameTime() * radiansPerSecond)
    {
        // The factor runs from 0 at phase 0 to 1 at pi and back, so the frames start at scale 1
        // and swell about every 1.6 seconds.
        for (const Ref<LayoutRect>& frame : m_shine)
            frame->Here().SetLocalScale(Lerp(Vec3{1, 1, 1}, scale, (1 - std::cos(phase)) / 2));
        co_await NextFrame();
    }
}

void WndCoach::PutBack()
{
    StopRoutine(m_pulse);
    for (const Ref<LayoutRect>& frame : m_shine)
        frame->Here().SetActive(false);
    for (; !m_lifted.empty(); m_lifted.pop_back())
    {
        const Lifted& lifted = m_lifted.back();
        if (!lifted.placeholder)
            continue;
        // Hidden at once, so that it takes no room beside the returning control; its parent and
        // index are still read below.
        lifted.placeholder->SetActive(false);
        Destroy(lifted.placeholder);
        if (!lifted.control)
            continue;
        LayoutRect& rect = lifted.control->Rect();
        rect.Here().SetParent(lifted.placeholder->Parent());
        rect.Here().MoveToIndex(lifted.placeholder->SiblingIndex());
        rect.SetAnchors(lifted.anchorMin, lifted.anchorMax);
        rect.SetSizeDelta(lifted.sizeDelta);
        // Comes last, as the position is relative to the anchors set above.
        rect.SetAnchoredPosition3(lifted.position);
    }
}
}
