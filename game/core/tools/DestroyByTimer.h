#pragma once

#include "engine/scene/Component.h"

namespace KV
{
/// Notes how long an object is meant to live. Whoever made the object ends it.
class DestroyByTimer final : public engine::Component
{
public:
    void Fields(engine::FieldList& fields) override;

    float timer = 4;   // seconds
};
}
