#pragma once

#include "engine/base/Injected.h"
#include "engine/base/Math.h"
#include "engine/base/OrderedMap.h"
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
    std::string ID() const;   // of the view, for the log
    bool IsStarted() const { return m_started; }
    /// The scene's services, with which children are made.
    engine::Services& Container() const;

    engine::Ref<KELController> Parent() const { return m_parent; }
    const std::vector<engine::Ref<KELController>>& Children() const { return m_children; }
    /// Returns the first controller whose view is of this kind: among its children, then below each. Index -1 matches
    /// any.
    engine::Ref<KELController> GetChild(KELItem item, int index) const;
    engine::Ref<KELController> GetChild(int index) const;
    /// All below it: its own children, then those below the first child, and so on.
    std::vector<engine::Ref<KELController>> GetChildren() const;
    /// Those of one kind; KELItem::None and index -1 stand for any.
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

    // Switch on and off the events that it receives.
    void EnableEvents(bool enable);   // of the interface: KELEventHandler
    void EnableViewEvents(bool enable);   // of its own view
    void EnableInput(bool enable);   // InputHandler
    void EnableMouse(bool enable);   // MouseEventHandler
    void EnableTouch(bool enable);   // TouchEventHandler
    void EnableGUIEvents(bool enable);   // UIEventHandler
    void EnableChildEvents(bool enable) { m_receiveChildEvents = enable; }
    void EnableUpdate(bool enable, bool toggle = false);   // UpdateEventHandler; toggle: the other way than now

    /// Calls OnSetup. Before the start it collects the parameters, and OnSetup then gets all at once.
    virtual void Setup(KELParams& param);
    void Setup(const std::vector<engine::Value>& values);
    /// Without an anchor that stretches it, `initial` counts from the parent's middle.
    void SetPosition(engine::Vec3 position, bool initial = false);

    void KELEventHandler(KELEvent event, KELParams& param) override;

    // Steps of its life, in this order
    virtual void OnAwake() {}   // it knows its parent
    virtual void OnStart() {}
    virtual void OnSetup(KELParams& param) {}
    virtual void Init() {}
    virtual void InitSteam() {}
    virtual void InitNonSteam() {}
    virtual void Set(KELParams& param) {}   // for code that sets values at once

    // Events of its own view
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

    // Events of the views below it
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

    /// A set of animations has ended, of its own view or of one below it.
    virtual void OnViewAnimationCompleted(KELController& controller, KELAnimationEvent event) {}
    virtual void OnResolutionChange(KELResolutionParams& param) {}
    virtual void OnWindowOpened(KELWindow window) {}
    virtual void OnWindowClosed(KELWindow window) {}

    // While it is enabled
    virtual void InputHandler(KELKeys key) {}
    virtual void UIEventHandler(const KELViewEventArgs& e) {}
    virtual void UpdateEventHandler(KELUpdateType type) {}
    virtual void MouseEventHandler(const std::vector<KELMouseInput>& input) {}
    virtual void TouchEventHandler(const std::vector<engine::Touch>& touches) {}

    virtual void OwnEventMethod(const KELViewEventArgs& e);
    virtual void ChildEventMethod(const KELViewEventArgs& e);

    /// The events that its view doesn't report. By default these are the pointer's entering, hovering and leaving.
    std::vector<KELViewEvent>& IgnoreEvents() { return m_ignoreEvents; }
    bool Ignores(KELViewEvent event) const;
    /// Hover times in seconds, each reported once. True means not yet reported.
    engine::OrderedMap<float, bool>& HoverTimes() { return m_hoverTimes; }

    void StepCreate() override;
    void StepStart() override;
    void StepDestroy() override;

protected:
    /// False in the first OnSetup.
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
    engine::Ref<KELParams> m_setupParams;   // none unless Setup came before the start
    bool m_updateEnabled = false;
    bool m_receiveChildEvents = false;
    bool m_started = false;
    bool m_setup = false;
};
}
