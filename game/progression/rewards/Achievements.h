#pragma once

#include "engine/scene/Component.h"

namespace KV
{
/// The player's progress in one achievement of a play service.
struct Achievement
{
    int PercentComplete = 0;

    void Fields(engine::FieldList& fields);
};

/// A record for stored achievements. It has no fields yet.
struct AchievementDict
{
    void Fields(engine::FieldList&) {}
};

/// A marker component for the object that holds achievements. It has no behaviour.
class Achievements final : public engine::Component
{
};
}
