#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/base/maths/Math.h"
#include "engine/base/objects/Injected.h"
#include "engine/scene/Component.h"
#include "game/interfaces/ui/IKELEventHandler.h"

namespace engine
{
class LayoutRect;
class Services;
class Template;
class Value;
struct Touch;
}

namespace KV
{
class IUI;
class KELParams;
class KELResolutionParams;
class KELView;
class KELViewEventArgs;
struct KELMouseInput;
enum class KELAnimationEvent : int;
enum class KELItem : int;
enum class KELKeys : int;
enum class KELUpdateType : int;
enum class KELViewEvent : int;
enum class KELWindow : int;

/// The behaviour of an element of the interface. State, widgets and animations belong to its KELView, which must
/// precede it on the same object. Controllers form a tree like their objects, and view events bubble up that tree.
class KELController : public engine::Component, public virtual IKELEventHandler
{
public:
    KELView& View() const;
    engine::LayoutRect& Rect() const;
    std::string ID() const;   // the view's ID, for log lines
    std::string Description() const;   // the view's full name
    std::string ToString() const;   // the object's name
    bool IsStarted() const { return m_started; }
    /// Returns the injection container of the active scene, which creates the children.
    engine::Services& Container() const;

    engine::Ref<KELController> Parent() const { return m_parent; }
    /// Sets the parent without registering with it. AdoptChild does both.
    void SetParent(const engine::Ref<KELController>& parent) { m_parent = parent; }
    const std::vector<engine::Ref<KELController>>& Children() const { return m_children; }
    void SetChildren(std::vector<engine::Ref<KELController>> children) { m_children = std::move(children); }
    int Count() const { return int(m_children.size()); }
    /// Returns the first descendant with this item type and view index; direct children come first. Index -1 matches
    /// any.
    engine::Ref<KELController> GetChild(KELItem item, int index) const;
    engine::Ref<KELController> GetChild(int index) const;
    /// Returns all descendants: the direct children, then the descendants of the first child, and so on.
    std::vector<engine::Ref<KELController>> GetChildren() const;
    /// Returns the descendants with this item type and view index. KELItem::None and index -1 match any.
    std::vector<engine::Ref<KELController>> FilterChildren(KELItem item, int index = -1) const;
    bool IsParentOf(const KELController& other, bool includeNested = true) const;
    bool ViewIsOwn(const KELView& view) const;

    void RegisterChild(KELController& child);
    void UnregisterChild(KELController& child);
    virtual void AdoptChild(KELController& child);

    /// Creates an element below `parent`, or below its own object. The element starts later; until then its Setup only
    /// collects parameters.
    virtual engine::Ref<KELController> AddChild(const engine::Ref<engine::Template>& made,
        engine::Ref<engine::SceneObject> parent = {}, const std::string& name = "");
    virtual engine::Ref<KELController> AddChild(
        KELItem item, engine::Ref<engine::SceneObject> parent = {}, const std::string& name = "");
    /// Creates the children over several frames, so that a long list causes no long frame.
    void AddChildren(int count, KELItem item, std::function<void(KELController&)> doWithChild = {},
        engine::Ref<engine::SceneObject> parent = {});

    // Subscribe to and unsubscribe from an event source. The comment names the hook that is then called.
    void EnableEvents(bool enable);   // KELEventHandler
    void EnableViewEvents(bool enable);   // OnView… and OnChild… hooks, for its own view's events
    void EnableInput(bool enable);   // InputHandler
    void EnableMouse(bool enable);   // MouseEventHandler
    void EnableTouch(bool enable);   // TouchEventHandler
    void EnableGUIEvents(bool enable);   // UIEventHandler
    void EnableChildEvents(bool enable) { m_receiveChildEvents = enable; }
    void EnableUpdate(bool enable, bool toggle = false);   // UpdateEventHandler; `toggle` inverts the current state

    /// Calls OnSetup. Calls before the start step are merged, and OnSetup receives them together when it starts.
    virtual void Setup(KELParams& param);
    void Setup(const std::vector<engine::Value>& values);
    /// Sets the anchored position. With `initial`, axes that aren't stretched are measured from the parent's centre.
    void SetPosition(engine::Vec3 position, bool initial = false);

    void KELEventHandler(KELEvent event, KELParams& param) override;

    // Life-cycle hooks, in calling order
    virtual void OnAwake() {}   // the parent is already set
    virtual void OnStart() {}
    virtual void OnSetup(KELParams& param) {}
    virtual void Init() {}
    virtual void InitSteam() {}
    virtual void InitNonSteam() {}
    virtual void Set(KELParams& param) {}   // applies values directly, unlike Setup

    // Hooks for events of its own view
    virtual void OnViewOpen() {}
    virtual void OnViewClose() {}
    virtual void OnViewSelect(const KELViewEventArgs& e) {}
    virtual void OnViewDeselect() {}
    virtual void OnViewActivate() {}
    virtual void OnViewDeactivate() {}
    virtual void OnViewMouseIn() {}
    virtual void OnViewMouseOut() {}
    virtual void OnViewMouseDown(const KELViewEventArgs& e) {}
    virtual void OnViewMouseUp() {}
    virtual void OnViewHover(float time) {}
    virtual void OnViewHold() {}
    virtual void OnViewClick(const KELViewEventArgs& e) {}
    virtual void OnViewDestroy() {}

    // Hooks for events of descendant views
    virtual void OnChildOpen(const KELViewEventArgs& e) {}
    virtual void OnChildClose(const KELViewEventArgs& e) {}
    virtual void OnChildSelect(const KELViewEventArgs& e, bool selected) {}
    virtual void OnChildDeselect(const KELViewEventArgs& e) {}
    virtual void OnChildActivate(const KELViewEventArgs& e) {}
    virtual void OnChildDeactivate(const KELViewEventArgs& e) {}
    virtual void OnChildMouseIn(const KELViewEventArgs& e) {}
    virtual void OnChildMouseOut(const KELViewEventArgs& e) {}
    virtual void OnChildMouseDown(const KELViewEventArgs& e) {}
    virtual void OnChildMouseUp(const KELViewEventArgs& e) {}
    virtual void OnChildMouseHover(const KELViewEventArgs& e) {}
    virtual void OnChildMouseHold(const KELViewEventArgs& e) {}
    virtual void OnChildClick(const KELViewEventArgs& e) {}
    virtual void OnChildDestroy(const KELViewEventArgs& e) {}

    /// Called when an animation set of its own view or of a descendant has ended.
    virtual void OnViewAnimationCompleted(KELController& controller, KELAnimationEvent event) {}
    virtual void OnResolutionChange(KELResolutionParams& param) {}
    virtual void OnWindowOpened(KELWindow window) {}
    virtual void OnWindowClosed(KELWindow window) {}

    // Hooks for the subscriptions above
    virtual void InputHandler(KELKeys key) {}
    virtual void UIEventHandler(const KELViewEventArgs& e) {}
    virtual void UpdateEventHandler(KELUpdateType type) {}
    virtual void MouseEventHandler(const std::vector<KELMouseInput>& input) {}
    virtual void TouchEventHandler(const std::vector<engine::Touch>& touches) {}

    virtual void OwnEventMethod(const KELViewEventArgs& e);
    virtual void ChildEventMethod(const KELViewEventArgs& e);

    /// The view events that are not reported to this controller. By default MouseIn, MouseHover and MouseOut.
    std::vector<KELViewEvent>& IgnoreEvents() { return m_ignoreEvents; }
    bool Ignores(KELViewEvent event) const;
    /// Hover thresholds in seconds, each reported once for each hover. The value is true while a threshold is armed.
    engine::OrderedMap<float, bool>& HoverTimes() { return m_hoverTimes; }

    void StepCreate() override;
    void StepStart() override;
    void StepDestroy() override;

protected:
    /// Returns whether OnSetup has completed before, so it is false during the first call.
    bool WasSetup() const { return m_setup; }

    engine::Injected<IUI> m_ui;

private:
    void OnViewEvent(const KELViewEventArgs& e);
    void OnViewAnimationCompletedHandler(KELController& controller, KELAnimationEvent event);
    void TryInit();
    void TrySetup();
    void OpenView();
    std::optional<float> TakeHover(float time);
    void ResetHoverTimes();
    engine::Routine MakeChildren(int count, KELItem item, std::function<void(KELController&)> doWithChild,
        engine::Ref<engine::SceneObject> parent);

    mutable engine::Ref<KELView> m_view;
    engine::Ref<KELController> m_parent;
    std::vector<engine::Ref<KELController>> m_children;
    std::vector<KELViewEvent> m_ignoreEvents;
    engine::OrderedMap<float, bool> m_hoverTimes;
    engine::Ref<KELParams> m_setupParams;   // merged from the Setup calls before the start step
    bool m_updateEnabled = false;
    bool m_receiveChildEvents = false;
    bool m_started = false;
    bool m_setup = false;
};
}
