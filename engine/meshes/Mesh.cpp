/*
 * Registers a maker for mesh files, which reads a description from JSON, builds the mesh and
 * applies the variant. BuildMesh gets two callbacks that look up colours and other meshes by name;
 * the one for meshes refers to Make's locals and so must not outlive the call. Make turns an
 * exception from the build into a log entry and a null asset.
 */
#include "engine/meshes/Mesh.h"

#include "engine/base/Log.h"
#include "engine/meshes/MeshBuilder.h"
#include "engine/resources/Fields.h"
#include "engine/resources/Resources.h"

namespace engine
{
namespace
{
constexpr const char* ending = ".mesh.json";

MeshDescription Describe(const Json& json, const std::string& file)
{
    FieldContext context(file);
    FieldSource source(json, context, "");
    FieldList fields(source);
    MeshDescription mesh;
    mesh.Fields(fields);
    fields.CloseReading();
    return mesh;
}

/// Texture coordinates: u along x, v along the given axis.
void ProjectUv(MeshData& mesh, float Vec3::*up)
{
    const Bounds& box = mesh.Box;
    for (const MeshVertex& vertex : mesh.Vertices)
        mesh.Uv[0].push_back(
            {Share(box.Min.x, box.Max.x, vertex.Position.x), Share(box.Min.*up, box.Max.*up, vertex.Position.*up)});
}

Owned<Asset> Make(const Json& json, const std::string& file, const std::string& variant)
{
    MeshSources sources;
    sources.FindColour = [](const std::string& name) {
        std::optional<Colour> colour = Palette::Find(name);
        return colour ? *colour : throw std::runtime_error("there is no colour " + name);
    };
    std::unordered_map<std::string, MeshDescription> used;   // some use another mesh many times
    sources.FindMesh = [&](const std::string& name) {
        // The entry is filled on first use, so a mesh that is used ten times is read and parsed
        // once.
        const auto [found, isNew] = used.try_emplace(name);
        if (isNew)
        {
            const std::string other = FieldContext(file).Resolve(name) + ending;
            const std::shared_ptr<const Json> read = Files::ReadJson(other);
            found->second = read ? Describe(*read, other) : throw std::runtime_error("there is no mesh " + name);
        }
        return found->second;
    };
    try
    {
        // Searches for parts of the variant, so they combine in any order: "wreck mirror" sets
        // both Wrecked and Mirrored.
        auto is = [&](const char* name) { return variant.find(name) != std::string::npos; };
        MeshVariant built{.Mirrored = is("mirror"), .Wrecked = is("wreck"), .Fine = is("fine")};
        MeshData mesh = BuildMesh(Describe(json, file), sources, built);
        // With neither word the mesh keeps the coordinates it was built with; with both, top wins.
        if (is("top") || is("front"))
            ProjectUv(mesh, is("top") ? &Vec3::z : &Vec3::y);
        return MakeOwned<Mesh>(std::move(mesh));
    }
    catch (const std::exception& error)
    {
        Log::Error(file + ": " + error.what());
        return nullptr;
    }
}

// The comma drops the call's result and yields true, so the kind is registered when this constant
// is initialised.
const bool isRegistered = (Resources::RegisterKind(ending, Make), true);
}
}
