/*
 * Plays a show animation that offsets an object's height and scales it along shared curves. Play
 * starts a routine that advances a parameter from 0 to 1, applies it once a frame and calls back
 * on the way. The heights are measured from a start position taken at creation, so ResetStartPos
 * must be called after the object has been moved elsewhere.
 */
#include "game/fx/destruction/AnimCurve.h"

#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/render/CameraView.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(GeneralShowAnimationSettings)
ENGINE_CLASS(AnimCurve)

void GeneralShowAnimationSettings::Fields(FieldList& fields)
{
    Asset::Fields(fields);
    fields("_generalDuration", m_generalDuration)("_posCurve", m_posCurve);
    fields("_heightCurve", m_heightCurve)("_widthCurve", m_widthCurve);
}

void AnimCurve::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("_generalSettings", m_generalSettings)("_durationCoeff", m_durationCoeff);
    fields("_callBackTimePercent", m_callBackTimePercent)("_yPosAmplitude", m_yPosAmplitude);
    fields("_yScaleCurvatureCoeff", m_yScaleCurvatureCoeff)("_xzScaleCurvatureCoeff", m_xzScaleCurvatureCoeff);
    fields.Operation("ResetStartPos", this, &AnimCurve::ResetStartPos);
}

void AnimCurve::StepCreate()
{
    ResetStartPos();
    if (!m_generalSettings)
        Log::Error("AnimCurve has no _generalSettings", this);
}

void AnimCurve::ResetStartPos() { m_startPos = Here().Position(); }

void AnimCurve::Play(std::function<void()> callback)
{
    // Without settings nothing is animated, but the callback still comes at once, so a caller that
    // waits for it can go on.
    if (m_generalSettings)
        RunRoutine(Show(std::move(callback)));
    else if (callback)
        callback();
}

Routine AnimCurve::Show(std::function<void()> callback)
{
    float duration = m_generalSettings->Duration() * m_durationCoeff;
    for (float param = 0; param < 1;)
    {
        // The cap makes the last pose exactly that of 1. At a duration of 2 s, a frame of 0.5 s
        // adds 0.25. A duration of zero or less jumps straight to the end.
        param = duration > 0 ? std::min(1.f, param + Time().FrameTime() / duration) : 1;
        // The exchange empties the callback before calling it, so it comes only once although the
        // condition stays true. It runs before this frame's pose is applied.
        if (callback && param >= m_callBackTimePercent)
            std::exchange(callback, nullptr)();
        ApplyParam(param);
        co_await NextFrame();
    }
    // Reached with a callback only when its threshold lies above 1.
    if (callback)
        callback();
}

void AnimCurve::ApplyParam(float param)
{
    // Negative scales are cut to 0, because a fractional power of a negative number is NaN. An
    // exponent of 2 turns 0.5 into 0.25.
    float width = std::pow(std::max(m_generalSettings->XZScale(param), 0.f), m_xzScaleCurvatureCoeff);
    float height = std::pow(std::max(m_generalSettings->YScale(param), 0.f), m_yScaleCurvatureCoeff);
    // Offsetting from the start position, not the present one, keeps the frames from adding up.
    // ApplyParam needs the settings to be there.
    Here().SetPosition(m_startPos + Vec3::Up * (m_generalSettings->YPos(param) * m_yPosAmplitude));
    Here().SetLocalScale({width, height, width});
}

void AnimCurve::DrawGizmos(Gizmos& gizmos) const
{
    constexpr Vec3 halfLine{2, 0, 0};
    if (!gizmos.IsSelected)
        return;
    gizmos.Color = {0, 0, 1};
    // The lower line shows where a position curve value of -1 puts an object that now stands at
    // its start position.
    for (Vec3 middle : {Here().Position(), Here().Position() - Vec3::Up * m_yPosAmplitude})
        gizmos.Line(middle - halfLine, middle + halfLine);
}
}
