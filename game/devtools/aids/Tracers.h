#pragma once

#include "engine/base/objects/Injected.h"
#include "engine/scene/Component.h"

namespace engine
{
class Template;
}

namespace KV
{
class IEffects;

// Components that a developer puts on an object to find something out. They write error lines, which have a call stack.

/// Tells when its object is switched on or off.
class LogGameObjectStateChange final : public engine::Component
{
public:
    void StepActivate() override;
    void StepDeactivate() override;
};

/// Counts the scene's breakable things and their pieces.
class CrushUobjectCounter final : public engine::Component
{
public:
    void Count();
    void Fields(engine::FieldList& fields) override;
};

/// Makes a copy of an effect service, and tells each frame whether one was injected into itself.
class TestUeser final : public engine::Component
{
public:
    void Fields(engine::FieldList& fields) override;
    void StepCreate() override;
    void StepFrame() override;

private:
    engine::Ref<engine::Template> m_effectsTemplate;
    engine::Injected<IEffects> m_effects{engine::Optional};
};
}
