#include "game/interfaces/ui/KELGUI.h"

#include "engine/base/App.h"
#include "engine/base/Format.h"
#include "engine/render/Camera.h"
#include "engine/scene/Tween.h"
#include "engine/scene/World.h"
#include "engine/scene/templates/Template.h"
#include "game/interfaces/ui/KELDebug.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/ui/framework/core/KELManager.h"
#include "game/ui/framework/core/KELResolutionParams.h"
#include "game/ui/framework/core/VNController.h"
#include "game/ui/framework/text/KELLocalizer.h"

using namespace engine;

namespace KV
{
// Registration

void KELGUI::SetManager(KELManager& manager) { m_manager = manager; }

void KELGUI::SetAgent(NIMBOTools& agent) { m_agent = agent; }

void KELGUI::SetLocalizer(KELLocalizer& localizer) { m_localizer = localizer; }

Ref<KELManager> KELGUI::Manager()
{
    if (!*m_manager)
        KELDebug::Error(KELDebug::Source::Core, "manager is null");
    return *m_manager;
}

bool KELGUI::ManagerExists() { return bool(*m_manager); }

Ref<NIMBOTools> KELGUI::Agent()
{
    if (!*m_agent)
        KELDebug::Error(KELDebug::Source::Core, "agent is null");
    return *m_agent;
}

// Events

void KELGUI::Event(KELEvent event) { Event(event, *KELParams::Empty()); }

void KELGUI::Event(KELEvent event, const ValueList& values, float delay)
{
    Event(event, *KELParams::New(values), delay);
}

void KELGUI::Event(KELEvent event, KELParams& param, float delay)
{
    if (Ref<KELManager> manager = Manager())
        manager->Event(event, param, delay);
}

// Windows

bool KELGUI::WindowExists(KELWindow window) { return ManagerExists() && (*m_manager)->WindowExists(window); }

bool KELGUI::Show(KELWindow window, const ValueList& values) { return Show(window, *KELParams::New(values)); }

bool KELGUI::Show(KELWindow window, KELParams& param)
{
    Ref<KELManager> manager = Manager();
    return manager && manager->Show(window, param);
}

void KELGUI::Show(const std::vector<KELWindow>& windows)
{
    if (Ref<KELManager> manager = Manager())
        manager->Show(windows);
}

void KELGUI::Hide(const std::vector<KELWindow>& windows)
{
    if (Ref<KELManager> manager = Manager())
        manager->Hide(windows);
}

void KELGUI::Kill(const std::vector<KELWindow>& windows)
{
    if (Ref<KELManager> manager = Manager())
        manager->Kill(windows);
}

Ref<KELController> KELGUI::GetWindowController(KELWindow window)
{
    Ref<KELManager> manager = Manager();
    return manager ? manager->GetWindowController(window) : nullptr;
}

KELWindow KELGUI::GetWindow(KELController& controller)
{
    Ref<KELManager> manager = Manager();
    return manager ? manager->GetParentWindowType(controller) : KELWindow::Upgrades;
}

Ref<KELController> KELGUI::GetController(KELItem item, int index) { return Manager()->GetController(item, index); }

std::vector<Ref<VNController>> KELGUI::GetTutorialController(int id) { return Manager()->GetTutorialController(id); }

Vec3 KELGUI::GetWindowPosition(KELWindow window) { return Manager()->GetWindowPosition(window); }

int KELGUI::GetWindowSiblingIndex(KELWindow window) { return Manager()->GetWindowSiblingIndex(window); }

void KELGUI::SetWindowSiblingIndex(KELWindow window, int index) { Manager()->SetWindowSiblingIndex(window, index); }

Ref<Template> KELGUI::GetTemplate(KELItem item) { return Manager()->GetItemTemplate(item); }

// Texts

std::string KELGUI::Localize(const Value& key)
{
    if (key.IsEmpty())
        return "NULL";
    if (*m_localizer)
        return (*m_localizer)->Localize(key.Text());
    CountMissingLocalizer();
    return key.Text();
}

std::string KELGUI::Localize(const Value& key, const Value& value)
{
    if (*m_localizer)
        return (*m_localizer)->Localize(key.Text(), value);
    CountMissingLocalizer();
    return Format(key.Text(), value);
}

bool KELGUI::CanLocalize(const Value& key)
{
    return !key.IsEmpty() && *m_localizer && (*m_localizer)->CanLocalize(key.Text());
}

std::string KELGUI::LocalizeIfKey(const std::string& text) { return CanLocalize(text) ? Localize(text) : text; }

void KELGUI::CountMissingLocalizer()
{
    constexpr int callsPerWarning = 110;
    if (++*m_warnings < callsPerWarning)
        return;
    m_warnings = 0;
    KELDebug::Warning(KELDebug::Source::Core, "localizer is NULL");
}

// Clicks

bool KELGUI::ClickPermission()
{
    const double now = Time().RealTime();
    if (now - *m_lastClickTime <= MinimumDelayBetweenClicks())
    {
        KELDebug::Log(KELDebug::Source::Core, "click aborted: global click interval restriction");
        return false;
    }
    m_lastClickTime = now;
    return true;
}

float KELGUI::MinimumDelayBetweenClicks() { return Manager()->MinimumDelayBetweenClicks(); }

bool KELGUI::BlockingAnimationExists()
{
    for (const std::string& id : Tweens::Playing())
        if (id.find("_B") != std::string::npos)
        {
            KELDebug::Log(
                KELDebug::Source::Input, "click aborted: there are incomplete animations with global block ({0})", id);
            return true;
        }
    return false;
}

void KELGUI::Input(KELKeys key, bool down)
{
    if (Ref<KELManager> manager = Manager())
        manager->ManagerInputHandler(key, down);
}

// Values of the manager

float KELGUI::GlobalAnimationTime() { return Time().Scale * Manager()->GlobalAnimationTime(); }

std::string KELGUI::TexturesPath() { return Manager()->TexturesPath(); }

Ref<Camera> KELGUI::MainCamera() { return Manager()->UICamera(); }

float KELGUI::ResolutionScale() { return m_resolutionScale->value_or(1); }

void KELGUI::SetResolutionScale(float scale) { m_resolutionScale = scale; }

Vec2 KELGUI::ReferencedResolution() { return Manager()->ReferencedResolution(); }

void KELGUI::SetReferencedResolution(Vec2 resolution) { Manager()->SetReferencedResolution(resolution); }

Vec2 KELGUI::ReferencedScaledResolution() { return ReferencedResolution() * ResolutionScale(); }

Ref<KELResolutionParams> KELGUI::ResolutionParameters() { return Manager()->ResolutionParameters(); }

void KELGUI::Debug(const std::string& key, const Value& value, bool force)
{
    if ((force || App::IsDevelopment()) && Manager())
        (*m_manager)->ScreenDebug(key, value);
}

void KELGUI::ClearDebug()
{
    if (Ref<KELManager> manager = Manager())
        manager->ClearScreenDebug();
}

void KELGUI::ClearDebugKey(const std::string& key)
{
    if (Ref<KELManager> manager = Manager())
        manager->ScreenDebugClearKey(key);
}
}
