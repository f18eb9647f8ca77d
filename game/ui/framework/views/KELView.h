#pragma once

#include "engine/base/Global.h"
#include "engine/base/objects/Action.h"
#include "engine/scene/Component.h"
#include "engine/widgets/IPointerTarget.h"
#include "game/interfaces/ui/KELSuperposition.h"
#include "game/interfaces/ui/KELViewType.h"
#include "game/ui/framework/core/KELHoldMode.h"
#include "game/ui/framework/views/KELAnimation.h"
#include "game/ui/framework/views/KELViewState.h"

namespace engine
{
class Font;
class LayoutRect;
class Value;
}

namespace KV
{
class KELController;
class KELParams;
class KELViewEventArgs;
class KELWidget;
enum class KELItem : int;
enum class KELUpdateType : int;
enum class KELWindow : int;

/// The visual part of an element of the interface: its state, widgets, animations and pointer handling. Its behaviour
/// is in its controller, which must follow it on the same object.
class KELView final : public engine::Component, public virtual engine::IPointerTarget
{
public:
    KELController& Controller() const { return *m_controller; }
    KELViewType Type() const { return m_type; }
    bool IsWindow() const { return m_type == KELViewType::Window; }
    bool IsItem() const { return m_type == KELViewType::Item; }
    KELWindow Window() const { return m_window; }
    KELItem Item() const { return m_item; }
    int Index() const { return m_index; }   // its position in a list, or a button's id in its window
    void SetIndex(int index) { m_index = index; }
    engine::LayoutRect& Rect() const;
    int IntID() const { return m_intID; }
    const std::string& ID() const { return m_id; }   // used in log lines and as the id of its tweens
    const std::string& FullName() const { return m_fullName; }   // the path of view names from the root

    void SetFullName(const std::string& name);   // also rebuilds the ID
    std::string ToString() const { return m_id; }
    static int NumViewTotal() { return *m_numViewTotal; }   // created so far
    static int NumViewCurrent() { return *m_numViewCurrent; }   // alive now
    engine::Ref<KELView> Parent() const { return m_parent; }
    void SetParent(const engine::Ref<KELView>& parent) { m_parent = parent; }   // without registering
    const std::vector<engine::Ref<KELView>>& Children() const { return m_children; }
    void RegisterChild(KELView& child);
    void UnregisterChild(KELView& child);
    void ChildrenSelected(KELView& selected);   // deselects the other children

    const KELViewState& State() const { return m_state; }
    bool IsOpened() const { return m_state.Opened(); }
    bool IsSelected() const { return m_state.Selected(); }
    bool IsChosen() const { return IsSelected() && !m_isSwitch; }   // of several
    bool IsEnabled() const;   // and not switched off, so the player sees it
    void SetEnabled(bool enabled) { m_state.SetEnabled(enabled); }   // sets the flag without performing an event
    bool IsAnimating() const { return m_state.animating; }
    bool IsPressed() const { return m_state.pressed; }
    bool IsHolded() const { return m_state.holded; }
    bool IsHovered() const { return m_state.hovered; }
    bool IsDying() const { return m_state.dying; }
    bool IsClosing() const { return m_state.closing || m_state.dying; }   // on its way out, however it came to that

    /// Changes the state, plays the event's animations, and notifies the controller and then its puppets. An event that
    /// is already in effect does nothing, or with `toggle` the opposite.
    void Perform(KELViewEvent event, KELParams& param, bool toggle = false, bool simulation = false);
    void Perform(KELViewEvent event, bool toggle = false, bool simulation = false);
    void Open(bool toggle = false) { Perform(KELViewEvent::Open, toggle); }
    void Close(bool toggle = false) { Perform(KELViewEvent::Close, toggle); }
    void Enable(bool toggle = false) { Perform(KELViewEvent::Enable, toggle); }
    void Disable(bool toggle = false) { Perform(KELViewEvent::Disable, toggle); }
    void Select(bool toggle = false);
    void Deselect(bool toggle = false);
    void Kill() { Perform(KELViewEvent::Kill); }
    /// Simulates a click. A closed view is clicked once when it next opens.
    void Click();
    void Hold();

    engine::Action<const KELViewEventArgs&>& OnState() { return m_onState; }
    engine::Action<KELController&, KELAnimationEvent>& OnAnimationCompleted() { return m_onAnimationCompleted; }

    // Template settings that code may change
    bool IsSelectable() const { return m_isSelectable; }   // a click selects it
    void SetIsSelectable(bool selectable) { m_isSelectable = selectable; }
    void SetIsSwitch(bool isSwitch) { m_isSwitch = isSwitch; }   // another click deselects it
    void SetSelectedOnStart(bool selected) { m_isSelectedOnStart = selected; }   // applies at every Open
    void SetDisableOnStart(bool disabled) { m_disableOnStart = disabled; }   // applies at every Open
    void SetIsRadioGroup(bool isGroup) { m_isRadioGroup = isGroup; }   // selecting a child deselects the others
    bool IsPuppet() const { return m_puppet; }   // it follows its parent's puppet events
    void SetPuppet(bool puppet) { m_puppet = puppet; }
    bool AnimationBlocksInputGlobal() const { return m_animationBlocksInputGlobal; }
    KELHoldMode& HoldMode() { return m_hold; }

    // Widgets. A missing one logs a warning, except in GetWidget.
    const std::vector<engine::Ref<KELWidget>>& Widgets() const { return m_widgets; }
    engine::Ref<KELWidget> GetWidget(const std::string& name) const;
    void SetWidget(const std::string& name, const engine::Value& value, bool setNativeSize = false);
    /// For players' texts: no translation, no markup.
    void SetPlainWidget(const std::string& name, const std::string& text);
    void EnableWidget(const std::string& name, bool enable);   // activates or deactivates the widget's object
    // An empty name stands for the first widget.
    void ShowWidget(const std::string& name = "", bool enableChildren = false);
    void HideWidget(const std::string& name = "", bool disableChildren = false);
    void SetActiveChildren(const std::string& name, bool active);
    /// Rebuilds the widget list. Call it after adding or removing widgets.
    void CollectWidgets();

    void Localize();
    /// Sets the font of all its texts and its descendants' texts, and multiplies their sizes by `size`.
    void SetFont(const engine::Ref<engine::Font>& font, float size);
    engine::Vec2 GetSize() const;   // the bounding box of its widgets
    engine::Vec3 GetScreenPosition() const;   // relative to the root view

    // Animations
    void PlayAnimation(KELAnimationEvent event);
    KELAnimation* GetSet(KELAnimationEvent event);   // null when the event has no set
    void StopCyclicAnimations() { m_cyclicStarted.clear(); }   // the current cycle finishes
    void KillTweens();
    // These take effect the next time that the event's set plays.
    void SetAnimationTime(KELAnimationEvent event, float time);
    void SetAnimationDelay(KELAnimationEvent event, float delay);
    void SetAnimationIBDDelay(KELAnimationEvent event, float delay);
    void SetAnimationEase(KELAnimationEvent event, engine::Ease ease);
    void SetAnimationGlobalDelay(KELAnimationEvent event, float delay);   // a pause before all items
    /// Sets the value of the first item of this type.
    void SetAnimationValue(KELAnimationEvent event, KELAnimation::Type type, engine::Vec4 value);
    void SetAnimationValue(KELAnimationEvent event, int item, engine::Vec4 value);
    /// Called by an animation set when it has ended.
    void AnimationSetCallBack(KELAnimation& set);

    /// Destroys the view and its children at once, without animations.
    void Destroy();

    void PointerEntered() override;
    void PointerLeft() override;
    void PointerPressed(engine::Vec2 position) override;
    void PointerReleased() override;
    void PointerClicked() override;

    void Fields(engine::FieldList& fields) override;
    void StepCreate() override;
    void StepStart() override;
    void StepDestroy() override;

private:
    void ChangeState(KELViewEvent event);
    void TellController(KELViewEvent event, KELParams& param);
    void TellPuppets(KELViewEvent event, KELParams& param);
    void FollowUp(KELViewEvent event, bool simulation);
    void FollowUpOpen();

    engine::Ref<KELWidget> WantedWidget(const std::string& name) const;
    engine::Ref<KELWidget> FirstWidget(const std::string& name) const;
    static bool IsRoot(const engine::SceneObject& object);

    void HearUpdates(bool hear);
    void OnGUIUpdate(KELUpdateType type);
    bool MayClick();
    bool BlocksAnimation() const;
    bool ParentClickPermission();
    bool ChildrenClickIntervalPermission();

    void PerformAnimation(KELViewEvent event);
    bool AddAnimationToQueue(KELAnimationEvent event);   // returns false when it cancelled its queued opposite
    void LaunchAnimationFromQueue();
    void LaunchCyclicAnimation();
    void AnimationEmptyCallBack(KELAnimationEvent event);
    bool PostAnimationEffects(KELAnimationEvent event);
    template<class F> void ForEachSet(KELAnimationEvent event, F change);
    template<class F> void ForEachItem(KELAnimationEvent event, F change);

    void DestroyAnimations();

    // From the template
    KELViewType m_type = KELViewType::Root;
    KELWindow m_window{-1};   // None
    KELItem m_item{};   // None
    int m_index = 0;
    bool m_isSelectedOnStart = false;   // the "OnStart" actions apply at every Open
    bool m_isEnabledOnStart = true;
    bool m_clickOnStart = false;
    bool m_enableOnStart = false;
    bool m_disableOnStart = false;
    KELSuperposition m_superposition = KELSuperposition::Stack;
    bool m_isSelectable = true;
    bool m_isSwitch = false;
    bool m_isRadioGroup = false;
    bool m_animDoubling = false;   // the same animation may be queued more than once
    bool m_puppet = true;
    std::vector<KELViewEvent> m_puppetEvents{
        KELViewEvent::Open, KELViewEvent::Close, KELViewEvent::Enable, KELViewEvent::Disable, KELViewEvent::Kill};
    bool m_animationBlocksInputLocal = true;   // it refuses clicks while it animates
    bool m_animationBlocksInputGlobal = false;   // all views refuse clicks while it animates
    float m_childrenClickInterval = 0;   // seconds of real time between two clicks on its children
    std::vector<KELAnimation> m_sets;
    std::vector<KELViewEvent> m_events{KELViewEvent::Click};   // this and the next are stored only
    std::vector<KELAnimationEvent> m_animationEvents;
    KELHoldMode m_hold;

    engine::Ref<KELController> m_controller;
    engine::Ref<KELView> m_parent;
    std::vector<engine::Ref<KELView>> m_children;
    KELViewState m_state;
    int m_intID = 0;
    std::string m_fullName;
    std::string m_id;
    std::vector<engine::Ref<KELWidget>> m_widgets;
    std::vector<KELAnimationEvent> m_animationsQueue;   // the waiting animations, oldest first
    std::vector<KELAnimationEvent> m_cyclicStarted;
    bool m_clicksWhenOpened = false;
    bool m_isPressAllowed = false;   // else its release clicks nothing
    bool m_hearsUpdates = false;
    bool m_isDestroyed = false;
    std::optional<double> m_lastChildClickTime;   // this and the next are in real time
    double m_hoverStartTime = 0;

    engine::Action<const KELViewEventArgs&> m_onState;
    engine::Action<KELController&, KELAnimationEvent> m_onAnimationCompleted;

    static inline engine::Global<int> m_numViewTotal;
    static inline engine::Global<int> m_numViewCurrent;
};
}
