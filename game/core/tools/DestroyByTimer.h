#pragma once

#include "engine/scene/Component.h"

namespace KV
{
/// Only stores an object's intended lifetime; it destroys nothing itself.
class DestroyByTimer final : public engine::Component
{
public:
    void Fields(engine::FieldList& fields) override;

    float timer = 4;   // seconds
};
}
