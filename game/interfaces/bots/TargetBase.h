#pragma once

#include "engine/base/objects/Object.h"
#include "game/interfaces/bots/ITarget.h"

namespace engine
{
class SceneObject;
}

namespace KV
{
class BotAI;
class IBaseIndicator;
}

namespace Navigation
{
/// The place that a bot drives to when it assaults or defends a base. The base makes one for each purpose; every bot
/// gets a copy, a step beside the last one.
class TargetBase final : public engine::Object, public virtual KV::ITarget
{
public:
    /// Who assaults wants the base's progress to be positive.
    TargetBase(KV::IBaseIndicator& teamBase, engine::Ref<engine::SceneObject> pushPoint, bool wantPositiveProgress);
    TargetBase(const TargetBase& other);

    void Init(KV::BotAI& botAi, bool isDefendable);
    /// A bot gets a new AI with each vehicle, and keeps its copy.
    void SetBot(KV::BotAI& botAi);
    void SetNextShiftStep() { ++m_shiftMult; }

    bool AimTargetable() const override { return false; }
    bool UseApproachPoint() const override { return m_useApproachPoint; }
    void SetUseApproachPoint(bool value) override { m_useApproachPoint = value; }
    float PathUpdateInterval() const override { return 0.4f; }
    engine::Vec3 DestinationPoint() const override;
    engine::Vec3 ApproachPoint() const override;
    engine::Action<>& TargetDestroyed() override { return m_targetDestroyed; }

    /// In the ground plane. Touching ends count; parallel segments never meet.
    static bool LineSegmentsIntersection(engine::Vec3 p1, engine::Vec3 p2, engine::Vec3 p3, engine::Vec3 p4);

private:
    engine::Vec3 ShiftedPoint(float alongPush) const;
    void OnProgress(float progress);

    engine::Ref<KV::IBaseIndicator> m_teamBase;
    engine::Ref<engine::SceneObject> m_pushPoint;
    bool m_wantPositiveProgress;
    int m_shiftMult = -1;
    engine::Weak<KV::BotAI> m_botAi;
    bool m_useApproachPoint = true;
    engine::Action<> m_targetDestroyed;
};
}
