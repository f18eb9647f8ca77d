#include "engine/base/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/Component.h"

using namespace engine;

namespace KV
{
/// A map author's notes on a team's start points. The running game doesn't read them.
class CreatorStartPoints final : public Component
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
};

ENGINE_CLASS(CreatorStartPoints)
}
