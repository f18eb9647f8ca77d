#pragma once

#include "engine/base/Global.h"
#include "engine/base/maths/Math.h"
#include "engine/base/objects/Action.h"
#include "game/ui/framework/bus/KELDelayedEvent.h"
#include "game/ui/framework/core/KELMouseInput.h"
#include "game/ui/framework/core/KELWindowMapper.h"
#include "game/ui/framework/core/KELWindowStack.h"

namespace engine
{
class Camera;
class Text;
}

namespace KV
{
class VNController;

/// The root of the interface, one for the whole run. It delivers events, opens and closes windows, and passes on
/// updates, keys, mouse and touches.
class KELManager : public KELController
{
public:
    static engine::Ref<KELManager> Instance();
    static bool CheckInstance(bool subscribing);   // with `subscribing`, a missing manager is logged as an error

    // The UI event bus. An event reaches the manager, then the subscribers in subscription order, then the manager's
    // post-handler.
    static void AddSubscriber(IKELEventHandler& handler);
    static void RemoveSubscriber(IKELEventHandler& handler);
    void Event(KELEvent event, KELParams& param, float delay = 0);   // the delay is in seconds of game time
    virtual void KELEventPostHandler(KELEvent event, KELParams& param) {}

    // The event sources that controllers and views subscribe to. They are static and outlive the manager.
    static engine::Action<KELUpdateType>& OnUpdateEvent() { return *m_onUpdate; }
    static engine::Action<const KELViewEventArgs&>& OnUIEvent() { return *m_onUI; }
    static engine::Action<const std::vector<KELMouseInput>&>& OnMouseEvent() { return *m_onMouse; }
    static engine::Action<const std::vector<engine::Touch>&>& OnTouchEvent() { return *m_onTouch; }
    static engine::Action<KELKeys>& OnInputEvent() { return *m_onInput; }

    // Windows. At most one of each kind is open. A window counts as closed as soon as Hide is called.
    /// Returns false when the window is already open, which leaves it unchanged, or has no template.
    bool Show(KELWindow window, KELParams& param);
    void Show(const std::vector<KELWindow>& windows);
    virtual void EnableOrShow(KELWindow window);
    void Hide(const std::vector<KELWindow>& windows) { HideOrKill(true, windows); }
    void Kill(const std::vector<KELWindow>& windows) { HideOrKill(false, windows); }
    void HideAllBut(const std::vector<KELWindow>& exceptions);   // also leaves the persistent windows open
    void KillAllBut(const std::vector<KELWindow>& exceptions);
    void HidePersistent();
    void HideAllButShow(const std::vector<KELWindow>& windows);

    bool WindowExists(KELWindow window) const { return m_windowStack.Contains(window); }
    engine::Ref<KELController> GetWindowController(KELWindow window) const { return m_windowStack[window]; }
    engine::Vec3 GetWindowPosition(KELWindow window) const;
    int GetWindowSiblingIndex(KELWindow window) const;   // -1: not open
    void SetWindowSiblingIndex(KELWindow window, int index);
    /// Return the first item of this type in an open window. FindController also matches the windows themselves.
    engine::Ref<KELController> GetController(KELItem item, int index) const;
    engine::Ref<KELController> FindController(KELItem item, int index) const;
    std::vector<engine::Ref<VNController>> GetTutorialController(int id) const;
    KELWindow GetParentWindowType(KELController& controller) const;

    engine::Ref<engine::Template> GetWindowTemplate(KELWindow window);
    engine::Ref<engine::Template> GetItemTemplate(KELItem item);

    // Hooks for subclasses
    virtual void ManagerAwake() {}
    virtual void ManagerStart() {}
    virtual void OnWindowOpening(KELWindow window) {}
    virtual void OnWindowClosing(KELWindow window) {}
    virtual void OnWindowAnimated(KELWindow window, KELAnimationEvent event) {}

    /// Raises OnInputEvent once for each key press. Center re-arms the direction keys without a release.
    void ManagerInputHandler(KELKeys key, bool down);
    void ScreenDebug(const std::string& key, const engine::Value& value);
    void ScreenDebugClearKey(const std::string& key);
    void ClearScreenDebug();
    void RaiseScreenDebug();   // draws the debug text above all windows

    std::string TexturesPath() const { return m_texturesPath; }
    engine::Ref<engine::Camera> UICamera() const { return m_uiCamera; }
    float GlobalAnimationTime() const { return m_globalAnimationTime; }
    float MinimumDelayBetweenClicks() const { return m_minimumDelayBetweenClicks; }
    engine::Vec2 ReferencedResolution() const { return m_referencedResolution; }
    void SetReferencedResolution(engine::Vec2 resolution) { m_referencedResolution = resolution; }
    engine::Ref<KELResolutionParams> ResolutionParameters() const { return m_resolutionParam; }

    void Fields(engine::FieldList& fields) override;
    void StepCreate() override;
    void StepFrame() override;
    void StepDestroy() override;
    void OnStart() override;
    void OwnEventMethod(const KELViewEventArgs& e) override;
    void ChildEventMethod(const KELViewEventArgs& e) override;
    void OnViewAnimationCompleted(KELController& controller, KELAnimationEvent event) override;

protected:
    engine::Ref<KELController> Register(KELWindow window);
    void Unregister(KELWindow window);

private:
    using Subscribers = std::vector<engine::Weak<IKELEventHandler>>;
    static Subscribers& ChangeSubscribers();

    void HideOrKill(bool hide, const std::vector<KELWindow>& windows);
    std::vector<KELWindow> OpenWindows(const std::function<bool(KELWindow)>& wanted) const;
    void Deliver(KELEvent event, KELParams& param);
    static void LogEvent(KELEvent event, KELParams& param);
    void DeliverDelayed();
    void ReadMouse();
    void CompareResolution();
    void ScreenChanged();
    void UpdateScreenDebug();

    std::string m_texturesPath;
    engine::Ref<engine::Camera> m_uiCamera;
    float m_globalAnimationTime = 1;
    float m_minimumDelayBetweenClicks = 0.2f;   // seconds of real time
    engine::Vec2 m_referencedResolution{1920, 1080};
    std::vector<KELWindow> m_persistentWindows;
    engine::Ref<engine::Text> m_debugLabel;
    std::vector<KELWindowMapper> m_sourcesListWnd;
    std::vector<KELItemMapper> m_sourcesListItm;

    std::vector<KELDelayedEvent> m_delayedEvents;
    KELWindowStack m_windowStack;
    engine::OrderedMap<std::string, std::string> m_debugLines;
    engine::OrderedMap<KELWindow, std::string> m_windowPaths;   // filled at the first use
    engine::OrderedMap<KELItem, std::string> m_itemPaths;
    std::vector<KELMouseInput> m_mouseInput;
    std::optional<engine::Vec2> m_mouseStarts[2];   // where each button was pressed; none while it is up
    std::vector<KELKeys> m_ignoredKeys;   // keys that were reported and are still held
    engine::Ref<KELResolutionParams> m_resolutionParam;

    static inline engine::Global<engine::Ref<KELManager>> m_instance;
    static inline engine::Global<std::shared_ptr<Subscribers>> m_subscribers;
    static inline engine::Global<engine::Action<KELUpdateType>> m_onUpdate;
    static inline engine::Global<engine::Action<const KELViewEventArgs&>> m_onUI;
    static inline engine::Global<engine::Action<const std::vector<KELMouseInput>&>> m_onMouse;
    static inline engine::Global<engine::Action<const std::vector<engine::Touch>&>> m_onTouch;
    static inline engine::Global<engine::Action<KELKeys>> m_onInput;
};
}
