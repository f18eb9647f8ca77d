#pragma once

#include "engine/base/Global.h"
#include "engine/base/Value.h"

namespace engine
{
class Camera;
class Template;
}

namespace KV
{
class KELController;
class KELLocalizer;
class KELManager;
class KELParams;
class KELResolutionParams;
class NIMBOTools;
class VNController;
enum class KELEvent : int;
enum class KELItem : int;
enum class KELKeys : int;
enum class KELWindow : int;

/// The static entry points of the interface: its events, windows and texts. Without a manager nothing is delivered and
/// nothing opens.
class KELGUI final
{
public:
    /// The target of an animation that moves a whole view.
    static constexpr const char* WholeViewAnimationTarget = "Entire";

    /// Raises a UI event. Without a delay (seconds of game time), it is delivered before the call returns.
    static void Event(KELEvent event);
    static void Event(KELEvent event, const engine::ValueList& values, float delay = 0);
    static void Event(KELEvent event, KELParams& param, float delay = 0);

    static bool WindowExists(KELWindow window);   // false for a window that is closing
    /// Returns false when the window is already open, which leaves it unchanged.
    static bool Show(KELWindow window, const engine::ValueList& values);
    static bool Show(KELWindow window, KELParams& param);
    static void Show(const std::vector<KELWindow>& windows);
    static void Hide(const std::vector<KELWindow>& windows);
    static void Kill(const std::vector<KELWindow>& windows);   // without the closing animation
    static engine::Ref<KELController> GetWindowController(KELWindow window);
    static KELWindow GetWindow(KELController& controller);   // the window that contains the controller
    /// Returns the first item of this type in an open window. Index -1 matches any.
    static engine::Ref<KELController> GetController(KELItem item, int index);
    static std::vector<engine::Ref<VNController>> GetTutorialController(int id);
    static engine::Vec3 GetWindowPosition(KELWindow window);
    static int GetWindowSiblingIndex(KELWindow window);   // the draw order; -1 when it isn't open
    static void SetWindowSiblingIndex(KELWindow window, int index);
    static engine::Ref<engine::Template> GetTemplate(KELItem item);

    /// Returns the key's translation, or the key itself when no localizer is registered.
    static std::string Localize(const engine::Value& key);
    /// Replaces "{0}" with the value.
    static std::string Localize(const engine::Value& key, const engine::Value& value);
    static bool CanLocalize(const engine::Value& key);
    /// For texts that may be keys. Returns the translation, or the text itself when it is no key.
    static std::string LocalizeIfKey(const std::string& text);

    /// Returns whether a click is allowed now. An allowed one starts the delay before the next.
    static bool ClickPermission();
    static float MinimumDelayBetweenClicks();   // seconds
    static bool BlockingAnimationExists();
    static void Input(KELKeys key, bool down);

    static float GlobalAnimationTime();   // factor of all animation times
    static std::string TexturesPath();
    static engine::Ref<engine::Camera> MainCamera();

    static float ResolutionScale();   // above 1, more fits on the screen
    static void SetResolutionScale(float scale);
    static engine::Vec2 ReferencedResolution();   // the design resolution
    static void SetReferencedResolution(engine::Vec2 resolution);
    static engine::Vec2 ReferencedScaledResolution();
    static engine::Ref<KELResolutionParams> ResolutionParameters();

    /// Sets a line of the on-screen debug text. Outside development runs it needs `force`.
    static void Debug(const std::string& key, const engine::Value& value, bool force = false);
    static void ClearDebug();
    static void ClearDebugKey(const std::string& key);

    // Each collaborator registers itself once.
    static void SetManager(KELManager& manager);
    static void SetAgent(NIMBOTools& agent);
    static void SetLocalizer(KELLocalizer& localizer);
    static engine::Ref<KELManager> Manager();   // logs an error when there is none
    static bool ManagerExists();
    static engine::Ref<NIMBOTools> Agent();

private:
    static void CountMissingLocalizer();

    static inline engine::Global<engine::Ref<KELManager>> m_manager;
    static inline engine::Global<engine::Ref<NIMBOTools>> m_agent;
    static inline engine::Global<engine::Ref<KELLocalizer>> m_localizer;
    static inline engine::Global<std::optional<float>> m_resolutionScale;   // 1 until set
    static inline engine::Global<double> m_lastClickTime;   // real time
    static inline engine::Global<int> m_warnings;   // counts Localize calls without a localizer
};
}
