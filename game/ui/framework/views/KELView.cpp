/*
 * Runs the life and events of a view within a tree of views. Events go through Perform, which
 * drops those that the view can't take or that change nothing. It then changes the state, plays
 * the animation, tells the controller and the puppet children, and last does what follows from the
 * event, such as selecting after a click. A view registers with the nearest view above it at
 * creation and leaves it when destroyed.
 */
#include "game/ui/framework/views/KELView.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/World.h"
#include "engine/widgets/LayoutRect.h"
#include "game/interfaces/ui/KELDebug.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELTools.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/ui/PriceTag.h"
#include "game/ui/framework/core/KELManager.h"
#include "game/ui/framework/pages/NIMBOManager.h"
#include "game/ui/framework/views/KELViewEventArgs.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(KELView)

using Source = KELDebug::Source;

void KELView::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("type", m_type)("window", m_window)("item", m_item)("index", m_index);
    fields("isSelectedOnStart", m_isSelectedOnStart)("isEnabledOnStart", m_isEnabledOnStart);
    fields("clickOnStart", m_clickOnStart)("enableOnStart", m_enableOnStart)("disableOnStart", m_disableOnStart);
    fields("superposition", m_superposition)("isSelectable", m_isSelectable)("isSwitch", m_isSwitch);
    fields("isRadioGroup", m_isRadioGroup)("animDoubling", m_animDoubling);
    fields("puppet", m_puppet)("puppetEvents", m_puppetEvents);
    fields("animationBlocksInputLocal", m_animationBlocksInputLocal);
    fields("animationBlocksInputGlobal", m_animationBlocksInputGlobal);
    fields("childrenClickInterval", m_childrenClickInterval)("hold", m_hold)("sets", m_sets);
    fields("events", m_events)("animationEvents", m_animationEvents);
}

void KELView::StepCreate()
{
    m_controller = Here().Get<KELController>();
    // Later steps use the controller without a test, so the view makes sure that there is one.
    if (!m_controller)
        m_controller = Here().Add<KELController>();
    ++*m_numViewCurrent;
    // StepDestroy lowers the current count but not the total, so a number isn't given out again.
    m_intID = ++*m_numViewTotal;
    CollectWidgets();
    for (KELAnimation& set : m_sets)
        set.SetView(*this);

    // The search begins at the parent object, so a view can't find itself. A Root view stays
    // without a parent even inside another view.
    Ref<SceneObject> above = Here().Parent();
    if (m_type != KELViewType::Root && above)
        m_parent = above->GetAbove<KELView>();
    SetFullName(m_parent ? m_parent->FullName() + "/" + Here().Name : Here().Name);
    if (m_parent)
        m_parent->RegisterChild(*this);
    // Takes the ID, so it must come after SetFullName.
    m_state = KELViewState(m_id, false, m_isEnabledOnStart, false);
}

void KELView::SetFullName(const std::string& name)
{
    m_fullName = name;
    // View 12 at Menu/Shop gets "(V-12: Menu/Shop)". The number tells views with the same path
    // apart.
    m_id = "(V-" + std::to_string(m_intID) + ": " + name + ")";
}

void KELView::StepStart()
{
    Localize();
    if (NIMBOManager::CurrentFont() && KELGUI::GetWindow(*m_controller) != KELWindow::Clans)
        SetFont(NIMBOManager::CurrentFont(), NIMBOManager::IsEastFont() ? 0.9f : 1);
}

/// Cleans up when the object was destroyed directly, without a call of Destroy.
void KELView::StepDestroy()
{
    // Stands before the test, so the view is counted down once whether or not Destroy ran first.
    --*m_numViewCurrent;
    if (m_isDestroyed)
        return;
    m_state.dying = true;
    // Erases directly, since a missing entry doesn't matter here, while UnregisterChild would warn
    // of it.
    if (m_parent)
        std::erase(m_parent->m_children, Ref<KELView>(*this));
    HearUpdates(false);
    DestroyAnimations();
}

LayoutRect& KELView::Rect() const { return LayoutRect::Of(Here()); }

bool KELView::IsEnabled() const { return m_state.Enabled() && Here().IsActive(); }

void KELView::RegisterChild(KELView& child)
{
    m_children.push_back(child);
    child.m_parent = *this;
    KELDebug::Log(Source::Registration, *this, "child №{0} registered: {1}", int(m_children.size()) - 1, child.ID());
}

void KELView::UnregisterChild(KELView& child)
{
    auto place = std::ranges::find(m_children, Ref<KELView>(child));
    if (place == m_children.end())
        return KELDebug::Warning(
            Source::Registration, *this, "You are trying to unregister view {0}, but it is not a child", child.ID());
    m_children.erase(place);
    KELDebug::Log(
        Source::Registration, *this, "view unregistered: {0} (children left: {1})", child.ID(), int(m_children.size()));
}

void KELView::Perform(KELViewEvent event, bool toggle, bool simulation)
{
    Perform(event, *KELParams::Empty(), toggle, simulation);
}

void KELView::Perform(KELViewEvent event, KELParams& param, bool toggle, bool simulation)
{
    // A dying view takes no more events, nor does a window that has begun to close. Views of other
    // types still take them after Close.
    if (m_state.dying || (m_type == KELViewType::Window && m_state.closing))
        return;
    // Kept from before Enable activates the object, because the toggle below depends on the
    // earlier state.
    const bool wasActive = Here().IsActive();
    // Enable and Kill are the events that an inactive object still takes: the first wakes it, and
    // the second must be able to destroy it.
    if (event == KELViewEvent::Enable)
        Here().SetActive(true);
    else if (event != KELViewEvent::Kill && !wasActive)
        return;
    if (event != KELViewEvent::Close && m_state.Has(event))   // Close is performed even on a closed view
    {
        // Select with toggle on a selected view turns into Deselect. An Enable that has just woken
        // the object must not turn into Disable, hence wasActive.
        if (toggle && wasActive)
            Perform(KELTools::GetInverseViewEvent(event), param, true);
        return;
    }
    if (simulation)
        param.Add({true});

    // The state changes first, so the animation, listeners and puppets meet the new one. FollowUp
    // comes last because it may destroy the view.
    ChangeState(event);
    PerformAnimation(event);
    TellController(event, param);
    TellPuppets(event, param);
    FollowUp(event, simulation);
}

void KELView::ChangeState(KELViewEvent event)
{
    switch (event)
    {
    case KELViewEvent::Open:
        return m_state.SetOpened(true);
    case KELViewEvent::Close:
        m_state.SetOpened(false);
        m_state.closing = true;
        return;
    case KELViewEvent::Select:
    case KELViewEvent::Deselect:
        return m_state.SetSelected(event == KELViewEvent::Select);
    case KELViewEvent::Enable:
    case KELViewEvent::Disable:
        return m_state.SetEnabled(event == KELViewEvent::Enable);
    case KELViewEvent::MouseIn:
        m_state.hovered = true;
        m_hoverStartTime = Time().RealTime();
        // The view hears updates only while something needs them: a listener for hovering or an
        // enabled hold.
        return HearUpdates(!m_controller->Ignores(KELViewEvent::MouseHover) || m_hold.enabled);
    case KELViewEvent::MouseOut:
        m_state.hovered = false;
        return HearUpdates(false);
    case KELViewEvent::MouseDown:
        m_state.pressed = true;
        m_hold.Activate();
        // A view that opened under the pointer had no MouseIn, so it subscribes here.
        return HearUpdates(m_hearsUpdates || m_hold.enabled);
    case KELViewEvent::MouseUp:
        m_state.pressed = false;
        m_state.holded = false;
        // Can end the updates but not begin them: a view still under the pointer keeps what it
        // had, any other stops.
        return HearUpdates(m_hearsUpdates && m_state.hovered);
    case KELViewEvent::Click:
    case KELViewEvent::Hold:
        m_state.holded = event == KELViewEvent::Hold;
        return;
    case KELViewEvent::Kill:
        m_state.SetOpened(false);
        // Perform tests this on entry, so the rest of this Kill still runs while later events are
        // dropped.
        m_state.dying = true;
        return;
    default:
        return;
    }
}

void KELView::TellController(KELViewEvent event, KELParams& param)
{
    if (m_controller->Ignores(event))
        return;
    KELDebug::Log(Source::View, *this, "Invoke {0}", event);
    // The press lasts until this method returns, so it covers the listeners' whole call. For other
    // events it stays empty.
    std::optional<PriceTag::Press> press;
    if (event == KELViewEvent::MouseDown || event == KELViewEvent::Click)
        press.emplace(*this);
    m_onState(KELViewEventArgs(*m_controller, event, param));
}

void KELView::TellPuppets(KELViewEvent event, KELParams& param)
{
    if (std::ranges::find(m_puppetEvents, event) == m_puppetEvents.end())
        return;
    std::vector<Ref<KELView>> children = m_children;   // copied, because killed children unregister
    // Goes from the last child to the first. A child may be gone by its turn, hence the test of
    // the Ref. All share one param, so what one adds the next one sees.
    for (auto child = children.rbegin(); child != children.rend(); ++child)
        if (*child && (*child)->m_puppet && (*child)->m_controller->IsStarted())
            (*child)->Perform(event, param);
}

void KELView::FollowUp(KELViewEvent event, bool simulation)
{
    // A click on a selected view deselects it if m_isSwitch is set and otherwise changes nothing.
    // Selecting a view in a radio group deselects its siblings through the parent.
    if (event == KELViewEvent::Open)
        FollowUpOpen();
    else if (event == KELViewEvent::Select && m_parent && m_parent->m_isRadioGroup)
        m_parent->ChildrenSelected(*this);
    else if (event == KELViewEvent::Click && m_isSelectable && (!IsSelected() || m_isSwitch))
        Perform(KELViewEvent::Select, true, simulation);
    else if (event == KELViewEvent::Kill && !Here().IsActive())
        Destroy();
}

void KELView::FollowUpOpen()
{
    // Enable comes before Disable, so a view with both flags ends disabled.
    if (m_enableOnStart)
        Perform(KELViewEvent::Enable);
    if (m_disableOnStart)
        Perform(KELViewEvent::Disable);
    if (m_isSelectedOnStart)
        Perform(KELViewEvent::Select, false, true);
    if (m_clickOnStart)
    {
        Perform(KELViewEvent::MouseDown, false, true);
        Perform(KELViewEvent::Click, false, true);
    }
    // Makes up for a click that was asked for before the opening. The flag is cleared first, so
    // another opening doesn't repeat it.
    if (std::exchange(m_clicksWhenOpened, false))
        Click();
}

void KELView::ChildrenSelected(KELView& selected)
{
    // Loops over a copy, because listeners of Deselect may add or remove children.
    for (const Ref<KELView>& child : std::vector(m_children))
        if (child != Ref<KELView>(selected))
            child->Perform(KELViewEvent::Deselect);
}

void KELView::Select(bool toggle) { Perform(KELViewEvent::Select, *KELParams::New({true}), toggle); }
void KELView::Deselect(bool toggle) { Perform(KELViewEvent::Deselect, *KELParams::New({true}), toggle); }

void KELView::Click()
{
    // The flag only remembers that a click was asked for, so several requests before the opening
    // make one click. FollowUpOpen carries it out.
    if (!IsOpened())
    {
        KELDebug::Log(Source::Input, *this, "SimulateClick delayed until view is opened");
        m_clicksWhenOpened = true;
        return;
    }
    // Unlike a closed view, a disabled one drops the click for good.
    if (!IsEnabled())
        return KELDebug::Log(Source::Input, *this, "SimulateClick ignored, view isn't active");

    KELDebug::Log(Source::Input, *this, "SimulateClick");
    // Follows the order of a real press. If a listener of the click kills the view, Perform drops
    // the MouseUp.
    Perform(KELViewEvent::MouseDown, false, true);
    Perform(KELViewEvent::Click, false, true);
    Perform(KELViewEvent::MouseUp, false, true);
}

void KELView::Destroy()
{
    // A second call does nothing. StepDestroy reads the same flag and then skips the cleanup done
    // here.
    if (std::exchange(m_isDestroyed, true))
        return;
    m_state.dying = true;
    // The Destroy loop of a parent relies on this step to shorten its list.
    if (m_parent)
        m_parent->UnregisterChild(*this);
    HearUpdates(false);
    DestroyAnimations();
    while (!m_children.empty())
        m_children.back()->Destroy();   // the child unregisters itself
    // Comes last, because it destroys the object that this view belongs to.
    engine::Destroy(Here());
}
}
