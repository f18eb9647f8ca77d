#include "engine/base/objects/Creatable.h"
#include "engine/render/DebugDraw.h"
#include "engine/resources/Fields.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"
#include "game/interfaces/devtools/IGizmos.h"

using namespace engine;

namespace KV
{
/// Shows a map's author the children of its object as a team's start points. The game itself doesn't read it.
class CreatorStartPoints final : public Component, public virtual IGizmos
{
public:
    int Team = 0;
    bool ShowGizmos = false;
    std::vector<Colour> ColorsPoints;

    void Fields(FieldList& fields) override
    {
        Component::Fields(fields);
        fields("Team", Team)("ShowGizmos", ShowGizmos)("ColorsPoints", ColorsPoints);
    }

    void DrawGizmos() override
    {
        if (!ShowGizmos || ColorsPoints.empty())
            return;
        for (size_t index = 0; const Ref<SceneObject>& point : Here().Children())
            DebugDraw::Sphere(point->Position(), 1, ColorsPoints[index++ % ColorsPoints.size()]);
    }
};

ENGINE_CLASS(CreatorStartPoints)
}
