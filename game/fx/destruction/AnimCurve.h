#pragma once

#include "engine/base/maths/Curve.h"
#include "engine/base/maths/Math.h"
#include "engine/resources/Asset.h"
#include "engine/scene/Component.h"
#include "game/fx/gizmos/Gizmos.h"

namespace KV
{
/// How things grow back. The curves run over a parameter from 0 to 1.
class GeneralShowAnimationSettings final : public engine::Asset
{
public:
    float Duration() const { return m_generalDuration; }
    float YPos(float param) const { return m_posCurve.At(param); }
    float YScale(float param) const { return m_heightCurve.At(param); }
    float XZScale(float param) const { return m_widthCurve.At(param); }

    void Fields(engine::FieldList& fields) override;

private:
    float m_generalDuration = 1;
    engine::Curve m_posCurve, m_heightCurve, m_widthCurve;
};

/// Moves and scales its object by the shared show animation.
class AnimCurve final : public engine::Component, public virtual IGizmoSource
{
public:
    void Play(std::function<void()> callback);
    void ResetStartPos();
    void ApplyParam(float param);
    void DrawGizmos(Gizmos& gizmos) const override;

    void Fields(engine::FieldList& fields) override;
    void StepCreate() override;

private:
    engine::Routine Show(std::function<void()> callback);

    engine::Ref<GeneralShowAnimationSettings> m_generalSettings;
    float m_durationCoeff = 1;
    float m_callBackTimePercent = 1;   // the parameter at which the callback comes
    float m_yScaleCurvatureCoeff = 1;   // exponents of the two scale curves
    float m_xzScaleCurvatureCoeff = 1;
    float m_yPosAmplitude = 0;   // metres
    engine::Vec3 m_startPos;
};
}
