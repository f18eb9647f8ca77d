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

/// Gamepad and keyboard navigation in the windows: a gamepad's frame is on one control, and others react to hot keys.
///
/// Which control has the frame follows from what is on the screen. It stays where it is as long as the player can reach
/// that control. Else it goes to the best one in reach: where it was on this screen, on to what the player came for, or
/// near by. It is on a control that pays or destroys only if the player has moved it there.
class NIMBOInput final : public engine::Component, public virtual ISubscriber, public virtual IKELEventHandler
{
public:
    // The static operations do nothing until the navigator is created, when the first hangar loads.
    static void AddController(VNController& controller);   // registers its hot keys
    /// Its press does something else than a moment ago. If it has the frame, that goes to the best control near it,
    /// which may be the same.
    static void LeaveController(KELController& controller);
    /// The player has moved the frame to this control, or clicked it.
    static void FocusMoved(VNController& controller);
    /// It wasn't the player, so a press counts only once he can have seen the frame there.
    static void FocusCameByItself();

    engine::Ref<VNController> Current() const;   // the control with the frame, or around the text field with the focus

    std::string Description() const override { return "NIMBOInput"; }
    void Reaction(Message message, engine::Params& parameters) override;
    void KELEventHandler(KELEvent event, KELParams& param) override;
    void StepStart() override;
    void StepFrame() override;
    void StepDestroy() override;

private:
    using Controllers = std::vector<engine::Ref<VNController>>;

    void KeepFocus();
    /// The windows of the screen that the player has left for a new one come last.
    void FocusOnBest(const Controllers& controls, const FocusStory::Screen& left);

    void JoyInputHangar(ButtonKey key);
    void JoyInputBattle(ButtonKey key);
    bool ClickCurrent();
    void CheckForHotkey(ButtonKey key);
    void InputTypeChanged(KELParams& param);

    engine::Injected<IInput> m_input;
    Controllers m_actionable;   // controllers with hot keys
    FocusStory m_story;
    engine::Ref<VNController> m_price;   // to which the player has moved the frame
    float m_timeSeen = 0;   // of the frame where it is; enough if the player has moved it there
    float m_timeLost = 0;   // for how long it has been out of reach

    static inline engine::Global<engine::Ref<NIMBOInput>> m_instance;
};
}
