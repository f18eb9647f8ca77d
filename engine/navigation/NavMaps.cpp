/*
 * Holds one NavMap for each agent type of the loaded scene. Reading the scene's "navigation" key
 * calls Build, which collects the types and the ground triangles and either builds new maps or
 * resets the cached ones. Update then hands the current holes to each map once a frame.
 */
#include "engine/navigation/NavMaps.h"

#include "engine/base/Global.h"
#include "engine/navigation/NavObstacle.h"
#include "engine/navigation/ThinkingScope.h"
#include "engine/physics/Collider.h"
#include "engine/resources/Fields.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/World.h"

namespace engine
{
namespace
{
std::vector<AgentType> ReadTypes(const Json& json, const std::string& file)
{
    FieldContext context(file);
    FieldSource source(json, context, "navigation");
    std::vector<AgentType> types;
    // A single object counts as a list of one type.
    if (json.IsList())
        detail::Fielded<std::vector<AgentType>>::Read(source, types);
    else
        detail::Fielded<AgentType>::Read(source, types.emplace_back());
    // The ids are positions in the list, because Of uses them as indices into m_maps.
    for (size_t i = 0; i < types.size(); ++i)
        types[i].Id = int(i);
    return types;
}

std::vector<Vec3> SolidGround()
{
    LayerMask layers = Layers::Mask({"Default", "Terrain"});
    std::vector<Vec3> corners;
    // The order of the colliders matters too, since Build compares the corners one by one.
    for (const Ref<Collider>& collider : FindAll<Collider>(Inactive::Skip))
        if (collider->IsLive() && !collider->IsTrigger() && !collider->Body() && layers.Has(collider->Here().Layer))
            collider->AddTriangles(corners);
    return corners;
}

/// A cached mesh. Building takes about 0.1 s, so the latest ones are kept in case the same map is loaded again.
struct Built
{
    std::vector<AgentType> types;
    std::vector<Vec3> ground;
    std::vector<std::shared_ptr<NavMap>> maps;
};
Built lastBuilt;

// The comma expression registers the handler while globals are initialised; true merely gives the
// variable its value.
const bool isRegistered =
    (Scenes::OnKey(
         "navigation", [](const Json& types, const std::string& file) { NavMaps::Current().Build(types, file); }),
        true);
}

void AgentType::Fields(FieldList& fields)
{
    fields("agent", Name)("radius", Radius)("height", Height)("slope", Slope)("step", Step);
}

NavMaps& NavMaps::Current()
{
    static Global<std::unique_ptr<NavMaps>> current;
    std::unique_ptr<NavMaps>& maps = *current;
    if (!maps)
        maps = std::make_unique<NavMaps>();
    return *maps;
}

void NavMaps::Build(const Json& json, const std::string& file)
{
    // A scene without navigation data is left with no maps, so Of returns null.
    m_maps.clear();
    if (json.IsNull())
        return;
    Built built{ReadTypes(json, file), SolidGround(), {}};
    if (built.types != lastBuilt.types || built.ground != lastBuilt.ground)
    {
        for (const AgentType& type : built.types)
            built.maps.push_back(std::make_shared<NavMap>(type, built.ground));
        // The cache is replaced only once all maps exist, so an exception from NavMap leaves the
        // old entry whole.
        lastBuilt = std::move(built);
    }
    else
        for (const std::shared_ptr<NavMap>& map : lastBuilt.maps)
            map->Reset();
    m_maps = lastBuilt.maps;
}

void NavMaps::Update()
{
    ThinkingScope thinking("navigation mesh");
    // The holes are collected anew each time, so a moved obstacle needs no notice. An empty list
    // is passed on as well, which closes the last holes.
    std::vector<NavHole> holes;
    for (const NavObstacle* obstacle : m_obstacles)
        if (obstacle->Carve)
            holes.push_back(obstacle->Hole());
    for (const std::shared_ptr<NavMap>& map : m_maps)
    {
        map->SetHoles(holes);
        map->RebuildStaleTile();
    }
}
}
