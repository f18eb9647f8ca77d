/*
 * Keeps the start-up scenery and its turning gears alive across scene changes and shows or hides
 * them as UI events arrive. StepStart subscribes the object to those events and StepDestroy ends
 * the subscription, so the two belong together. KELEventHandler then decides between the gears
 * alone and the whole object. ShowGears is the one place that fills and empties m_tweens, which
 * holds the running turns.
 */
#include "game/ui/hangar/start/Loader3D.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Canvas.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/ui/VNPage.h"
#include "game/ui/framework/core/KELManager.h"
#include "game/ui/framework/core/KELResolutionParams.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(Loader3D)

namespace
{
Tween Turn(SceneObject& gear)
{
    constexpr double secondsPerTurn = 16;
    // Each loop adds -360 degrees at constant speed, 22.5 degrees a second, so it ends in the pose
    // where it began and the repeat is seamless. The lambdas hold the gear by reference, which is
    // why the tween is bound to it.
    return Tween::By<Vec3>([&gear] { return gear.LocalAngles(); }, [&gear](Vec3 now) { gear.SetLocalAngles(now); },
        {0, 0, -360}, secondsPerTurn)
        .Ease(Ease::Linear)
        .Loops(-1)
        .Bound(gear);
}
}

void Loader3D::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("scale", m_scale)("gears", m_gears);
}

void Loader3D::StepStart()
{
    Here().StayAcrossScenes();
    KELManager::AddSubscriber(*this);
    FollowScreen();
    ShowGears(true);
}

void Loader3D::StepDestroy() { KELManager::RemoveSubscriber(*this); }

void Loader3D::AdjustResolution(float coeff)
{
    for (const Ref<SceneObject>& object : m_scale)
        object->SetLocalScale({coeff, object->LocalScale().y, object->LocalScale().z});
}

/// Scales its canvas in the same way as that of the windows.
void Loader3D::FollowScreen()
{
    if (Ref<Canvas> canvas = Here().Get<Canvas>())
        canvas->SetMatch(KELGUI::ResolutionParameters()->clampedY ? 1 : 0);
}

void Loader3D::Activate(bool active) { Here().SetActive(active); }

void Loader3D::ShowGears(bool show)
{
    // Old turns are ended first; otherwise showing the gears twice would put two tweens on each.
    for (const Tween& tween : m_tweens)
        tween.Kill();
    m_tweens.clear();
    for (const Ref<SceneObject>& gear : m_gears)
    {
        gear->SetActive(show);
        if (show)
            m_tweens.push_back(Turn(*gear));
    }
}

void Loader3D::KELEventHandler(KELEvent event, KELParams& param)
{
    if (event == KELEvent::ResolutionChanged)
        FollowScreen();
    else if (event == KELEvent::AnyKeyReady)
        ShowGears(false);
    else if (event == KELEvent::LayoutRequest)
        OnLayoutRequest(param);
    else if (event == KELEvent::QuitToHangar)
    {
        ShowGears(true);
        Activate(true);
    }
    else if (event == KELEvent::LayoutComplete && param.Get<VNPage>() == VNPage::Hangar)
        Activate(false);
    else if (event == KELEvent::AnyKeyPressed)
        for (const Ref<SceneObject>& gear : m_gears)
            gear->SetActive(false);
}

void Loader3D::OnLayoutRequest(const KELParams& param)
{
    using enum KELWindow;
    const bool isWindow = param.Contains<KELWindow>();
    // The request names either a window or a page, so this value counts only when isWindow is
    // true.
    const KELWindow window = param.Get<KELWindow>();
    ShowGears(isWindow && window == Loader);

    constexpr KELWindow startWindows[] = {Loader, Login, PickParty, PickServer, License};
    // A request for the hangar page keeps the scenery, which goes only at LayoutComplete. Other
    // pages, and windows outside the list, hide it at once.
    const bool stays = isWindow ? std::ranges::count(startWindows, window) > 0 : param.Get<VNPage>() == VNPage::Hangar;
    if (!stays)
        Activate(false);
}
}
