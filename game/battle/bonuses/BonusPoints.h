#pragma once

#include "engine/base/Global.h"
#include "engine/base/maths/Math.h"
#include "engine/scene/Component.h"

/// Numbered places of a map, which can be locked. They are the children of its object; each name ends with the number.
class BonusPoints final : public engine::Component
{
public:
    /// The position of a point that is not locked, and its number. Returns nothing when there is no such point.
    static std::optional<engine::Vec3> GetRandomPoint(int& number);
    static void LockPoint(int number);
    static void UnlockPoint(int number);

    void StepCreate() override;

private:
    static inline engine::Global<engine::Ref<BonusPoints>> m_instance;

    std::map<int, engine::Ref<engine::SceneObject>> m_points;
    std::set<int> m_occupied;
};
