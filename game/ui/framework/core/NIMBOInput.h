#pragma once

#include "engine/base/Global.h"
#include "engine/base/objects/Injected.h"
#include "engine/scene/Component.h"
#include "game/core/bus/ISubscriber.h"
#include "game/interfaces/ui/IKELEventHandler.h"
#include "game/ui/framework/core/FocusStory.h"

namespace KV
{
class IInput;
class KELController;
class VNController;
enum class ButtonKey : int;

/// Gamepad and keyboard navigation in the windows: one controller has the focus, and others react to hotkeys.
class NIMBOInput final : public engine::Component, public virtual ISubscriber, public virtual IKELEventHandler
{
public:
    using Controllers = FocusStory::Controllers;

    // The static operations do nothing until the navigator is created, when the first hangar loads.
    static void AddController(VNController& controller);
    static void AddControllers(const Controllers& controllers);
    /// Moves the focus elsewhere if the controller had it.
    static void RemoveController(VNController& controller);
    static void RemoveControllers(const Controllers& controllers);
    /// Its press does something else than a moment ago. If it has the focus, that goes to a reward or a harmless one,
    /// which may be the same.
    static void LeaveController(KELController& controller);
    /// The player hasn't moved the focus to where it is, so a press counts only once he can have seen it there.
    static void FocusCameByItself();
    /// For a page whose only other control costs something, or whose controls appear later.
    static void FocusOnWayBack();

    engine::Ref<VNController> Current() const { return m_current; }   // the focused controller

    std::string Description() const override { return "NIMBOInput"; }
    void Reaction(Message message, engine::Params& parameters) override;
    void KELEventHandler(KELEvent event, KELParams& param) override;
    void StepStart() override;
    void StepFrame() override;
    void StepDestroy() override;

private:
    /// Where the player has last seen the focus. The control may be gone since.
    struct Place
    {
        engine::Ref<engine::SceneObject> panel;   // around the control
        engine::Vec3 middle;   // of the control, on the canvas
    };

    void Add(VNController& controller);
    void Remove(VNController& controller, bool clearing, bool selectNew);
    void Clear();
    void ProceedWindow(const engine::Ref<KELController>& window);
    void BeginInLastWindow();
    /// Returns the preferred controllers, and then all others, those in the panel of the last place and the nearest
    /// to it first. If that panel is gone, those that had the focus before come first. Those whose press costs or
    /// changes something come last.
    Controllers FocusCandidates(Controllers preferred = {}) const;
    float DistanceTo(const VNController& control) const;   // from the last place, on the canvas
    /// Returns whether there is one to focus on.
    bool FocusOnVisible(const Controllers& preferred = {});
    void Choose(VNController& controller);
    void ActivateControllerManually(VNController& controller);
    void SelectNew();
    bool PriorityExists() const;
    void SetPriorityMode(bool on);
    void FollowPriority(VNController& controller);
    /// Returns whether it is active and, in priority mode, a monopolist.
    static bool IsSuitable(const engine::Ref<VNController>& controller, bool priority);

    void JoyInputHangar(ButtonKey key);
    void JoyInputBattle(ButtonKey key);
    bool ClickCurrent();
    void CheckForHotkey(ButtonKey key);
    void InputTypeChanged(KELParams& param);
    void FollowScreen();

    void OnJoySelect(VNController& controller);
    void OnContEnabled(VNController& controller);
    void OnContDisabled(VNController& controller);

    engine::Injected<IInput> m_input;
    Controllers m_actionable;   // controllers with hot keys
    Controllers m_selectable;   // controllers that can take the focus
    engine::Ref<KELController> m_lastWindow;   // the one that opened last
    FocusStory m_story;
    bool m_isScreenNew = false;   // windows have opened or closed, and some have yet to start
    bool m_hasOpened = false;   // a window has opened since the last screen
    engine::Ref<VNController> m_current;
    Place m_place;
    engine::Ref<VNController> m_remembered;   // the one that the story has last
    bool m_mayStay = false;   // on the current one, although its press costs or changes something
    bool m_hasChanged = false;   // the current one does something else now; there may be a reward elsewhere
    bool m_isFree = false;   // the current one costs and changes nothing
    float m_timeSeen = 0;   // of the current one; enough if the player has moved the focus there
    bool m_isPriorityMode = false;   // only monopolists can take the focus
    int m_usedPress = -1;   // the frame in which A has already shown the focus, or left a text field
    double m_nextCheck = 0;   // of whether the player sees the focus; in real time
    bool m_isFocusSeen = true;

    static inline engine::Global<engine::Ref<NIMBOInput>> m_instance;
};
}
