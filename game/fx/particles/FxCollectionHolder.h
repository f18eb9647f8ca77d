/*
 * Holds effect descriptions as plain nested data: a component owns lists, a list owns parts and a
 * part owns spawn points, all by value. Objects and templates are merely referred to.
 */
#pragma once

#include "engine/base/Enum.h"
#include "engine/scene/Component.h"

namespace engine
{
class Template;
}

namespace KV
{
ENGINE_ENUM(FxPhase, Start = 0, Mid = 1, End = 2)

/// An artist's catalogue of the parts that effects are made of. The game does not read it.
class FxCollectionHolder final : public engine::Component
{
public:
    struct SpawnPoint
    {
        std::string name = "point #";
        engine::Ref<engine::SceneObject> point;
        bool fromParent = true;
        bool fromChildren = false;

        void Fields(engine::FieldList& fields);
    };
    struct FxPart
    {
        std::string name = "Part #";
        // A part with no phase set counts as Start.
        FxPhase fxEnum = FxPhase::Start;
        engine::Ref<engine::Template> prefab;
        float durationTime = 0;
        float startLifetime = 0;
        std::vector<SpawnPoint> SpawnPoints;

        void Fields(engine::FieldList& fields);
    };
    struct FxList
    {
        std::string fxName;
        std::vector<FxPart> fxPartLists;

        void Fields(engine::FieldList& fields);
    };

    // Public and unguarded, because no other member depends on its contents.
    std::vector<FxList> fxLists;

    void Fields(engine::FieldList& fields) override;
};
}
