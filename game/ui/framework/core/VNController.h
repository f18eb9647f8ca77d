#pragma once

#include "engine/base/Global.h"
#include "engine/base/objects/Action.h"
#include "engine/widgets/Selectable.h"
#include "game/interfaces/vehicles/ButtonKey.h"
#include "game/ui/framework/core/KELController.h"

namespace engine
{
class OpacityGroup;
}

namespace KV
{
class ILocalization;
class IInput;
class IMainData;
class IOptions;
class IProfile;

/// The base of every window and of most items. It adds sounds, tutorial targets, gamepad focus and delayed calls.
class VNController : public KELController, public virtual engine::ISelectTarget
{
public:
    engine::Action<VNController&>& OnJoySelect() { return m_onJoySelect; }   // it has received the gamepad's focus
    engine::Action<VNController&>& OnEnabled() { return m_onEnabled; }
    engine::Action<VNController&>& OnDisabled() { return m_onDisabled; }

    // Gamepad. GamepadSelectable and GamepadTarget are cached at the first call.
    bool GamepadSelectable() const;   // its view has the widget "JoyFrame"
    bool GamePadHotKey() const { return !m_gamePadHotKeys.empty(); }
    bool GamepadTarget() const;   // it is selectable or has a hot key
    std::vector<ButtonKey>& GamePadHotKeys() { return m_gamePadHotKeys; }   // the keys that click it
    bool Monopolist() const { return m_monopolist; }   // while active, only monopolists can take the focus
    bool LeadsOn() const { return m_leadsOn; }   // or gives a reward, so the focus begins on it
    void SetLeadsOn(bool leads) { m_leadsOn = leads; }
    engine::Ref<engine::Selectable> Selectable() const { return m_selectable; }
    virtual void AddSelectable();   // adds the focus frame; does nothing outside gamepad mode
    virtual void OnGamepadLeft();   // the player has taken the mouse or the keyboard
    /// Returns the first Selectable below the object, skipping nested views.
    static engine::Ref<engine::Selectable> FindSelectable(engine::SceneObject& object);
    void JoyFocus();

    using KELController::AddChild;
    engine::Ref<KELController> AddChild(const engine::Ref<engine::Template>& made,
        engine::Ref<engine::SceneObject> parent = {}, const std::string& name = "") override;
    engine::Ref<KELController> AddChild(
        KELItem item, engine::Ref<engine::SceneObject> parent, const std::string& name, bool monopolist);

    /// Calls the function after a delay in game time, unless the controller is destroyed first.
    void DelayedFunction(float delay, std::function<void()> function);
    engine::Ref<engine::OpacityGroup> CanvasGroup() const;   // the object's OpacityGroup, if it has one
    void SetAlpha(float alpha);

    int Sound() const { return m_sound; }   // played on click, press or selection; -1: none
    void SetSound(int sound) { m_sound = sound; }
    int SoundDeselect() const { return m_soundDeselect; }   // some windows also play it themselves
    int TutorialID() const { return m_tutorialID; }   // -1: not a tutorial target
    void SetTutorialID(int id) { m_tutorialID = id; }
    bool TutorialShine() const { return m_tutorialShine; }   // the tutorial highlights it with a frame
    bool TutorialShineScale() const { return m_tutorialShineScale; }
    const std::string& Tag() const { return m_tag; }   // a free label for subclasses and owners
    void SetTag(const std::string& tag) { m_tag = tag; }

    void KELEventHandler(KELEvent event, KELParams& param) override;
    void OnAwake() override;
    void OnViewClick(const KELViewEventArgs& e) override;
    void OnViewMouseDown(const KELViewEventArgs& e) override;
    void OnViewSelect(const KELViewEventArgs& e) override;
    void OnViewDeselect() override;

    void Selected() override;
    bool TakesPress() const override;
    bool Pays() const override;
    bool IsChosen() const override;
    void Fields(engine::FieldList& fields) override;
    void StepActivate() override;
    void StepDeactivate() override;
    void StepDestroy() override;

protected:
    bool IsBq() const { return m_bq; }   // selects the alternative look of some windows

    engine::Injected<IInput> m_input;
    engine::Injected<IProfile> m_profile;
    engine::Injected<IOptions> m_options;
    engine::Injected<ILocalization> m_localization;
    engine::Injected<IMainData> m_maindata;

private:
    void LockCamera(int change);
    void CompleteTutorialStep();
    void RegisterTargets(KELController& child);

    bool m_bq = false;
    bool m_cameraLock = false;   // locks the hangar camera for its lifetime
    int m_sound = -1;
    int m_soundDeselect = -1;
    bool m_soundAlways = false;   // a selectable view sounds on click instead of on selection
    bool m_soundOnClick = true;   // false: the sound plays on press
    int m_tutorialID = -1;
    bool m_tutorialInput = true;   // a click completes its tutorial step
    bool m_tutorialShine = true;
    bool m_tutorialShineScale = true;
    bool m_monopolist = false;
    bool m_leadsOn = false;
    std::vector<ButtonKey> m_gamePadHotKeys;
    std::string m_tag;

    mutable std::optional<bool> m_gamepadSelectable;
    mutable std::optional<bool> m_gamepadTarget;
    engine::Ref<engine::Selectable> m_selectable;
    std::pair<engine::Ref<engine::Graphic>, engine::Selectable::Look> m_lookWithoutGamepad;   // of the selectable

    engine::Action<VNController&> m_onJoySelect;
    engine::Action<VNController&> m_onEnabled;
    engine::Action<VNController&> m_onDisabled;

    static inline engine::Global<int> m_cameraLocks;   // the number of living controllers with cameraLock
};
}
