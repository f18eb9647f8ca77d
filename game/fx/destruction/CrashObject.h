#pragma once

#include "engine/scene/Component.h"

namespace engine
{
class Template;
}

namespace KV
{
/// Swaps a whole object for a broken one when an event of the scene says so.
class CrashObject final : public engine::Component
{
public:
    void Crash();

    void Fields(engine::FieldList& fields) override;

private:
    engine::Ref<engine::SceneObject> m_defaultVersion;
    engine::Ref<engine::SceneObject> m_crashVersion;
};

/// Templates that belong to a breakable thing. The game does not read them.
class Breakable final : public engine::Component
{
public:
    engine::Ref<engine::Template> destroyedVersion, explosion, blastMark;

    void Fields(engine::FieldList& fields) override;
};
}
