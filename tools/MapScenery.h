/*
 * Turns a battle map into bare scenery by pruning its scene's JSON before the engine loads it.
 * OpenScenery reads the map's file, has KeepScenery strip the tree in place and writes the result
 * to a temporary folder. It then mounts that folder, runs frames until the load is done, and
 * unmounts and deletes it.
 */
#pragma once

#include "engine/base/text/Json.h"
#include "engine/program/Program.h"
#include "engine/resources/Resources.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/templates/Template.h"

#include <unistd.h>

namespace KV::Trials
{
/// Removes everything that needs a running battle. What is drawn stays, with the ground that plants and tracks lie on.
inline void KeepScenery(engine::Json& object)
{
    static const std::set<std::string> scenery{"DrawnMesh", "MeshShape", "Light", "GPUInstancing", "OldTracks"};
    if (object.Find("TutorialTarget"))   // a lesson's rings come and go
        object.Remove("children");
    // Only capitalised keys can go. "children" and "objects" begin in lower case, so they survive
    // for the recursion below.
    std::erase_if(object.Members(), [](const engine::Json::Member& member) {
        return std::isupper(uint8_t(member.first[0])) && !scenery.contains(member.first);
    });
    for (auto& [key, value] : object.Members())
        if (key == "children" || key == "objects")
            for (engine::Json& child : value.Items())
                KeepScenery(child);
}

/// Opens a battle map without its battle.
inline void OpenScenery(engine::Program& program, const std::string& map)
{
    const std::string file = "bundles/maps/" + map + "/" + map + ".scene.json";
    engine::Json scene = engine::WithExtensions(*engine::Files::ReadJson(file), file);
    for (const char* key : {"installer", "bind", "navigation"})
        scene.Remove(key);
    KeepScenery(scene);

    // The process id keeps two tools that run at once out of each other's folder.
    const std::filesystem::path folder =
        std::filesystem::temp_directory_path() / ("map-scenery-" + std::to_string(getpid()));
    std::filesystem::create_directories(folder);
    // The unnamed stream closes at the end of this statement, so the file is complete before it is
    // mounted.
    std::ofstream(folder / (map + ".scene.json")) << scene.Write();
    engine::Files::Mount(folder, "scenery");
    for (engine::SceneLoad load = engine::Scenes::LoadFile("scenery/" + map + ".scene.json", map); !load.IsDone();)
        program.Frame();
    engine::Files::Unmount(folder);
    std::filesystem::remove_all(folder);
}
}
