/*
 * Runs each active scatter tool of the scene in turn and collects a line of text from each. The
 * overloads of Bake do the work for one kind of tool: a cloud only computes its points, a GPU
 * replicator saves batches into its instances asset, and a replicator writes its clones as a scene
 * object file. The tools run one after another, so a later one can build on what an earlier one
 * has left in the scene.
 */
#include "game/fx/authoring/ScatterBaker.h"

#include "engine/base/Format.h"
#include "engine/base/text/Json.h"
#include "engine/resources/Fields.h"
#include "engine/scene/World.h"
#include "engine/scene/templates/Template.h"
#include "game/fx/authoring/ContentFiles.h"
#include "game/fx/distance/SOInstancesBatches.h"
#include "game/fx/scatter/GPUReplicator.h"
#include "game/fx/scatter/PointCloud.h"
#include "game/fx/scatter/Replicator.h"
#include "game/fx/scatter/ReplicatorBase.h"
#include "game/fx/scatter/ScatterTool.h"

using namespace engine;

namespace KV
{
namespace
{
constexpr const char* scatterNote = "Written by the tool `scatter`; see styles/authoring.";

std::string Bake(PointCloud& cloud)
{
    cloud.CalculatePoints();
    return Format("{0}: {1} points, {2} too close to something, {3} too many", cloud.Here().Name, cloud.allCount,
        cloud.delClose, cloud.delExtra);
}

std::string Bake(GPUReplicator& replicator)
{
    // The replicas have to be up to date before they are converted, and the batches converted
    // before they are saved.
    replicator.UpdateReplicas();
    replicator.ConvertToBatches();
    // The replicator needs an instances asset, and SaveField throws unless that asset has a file
    // of its own.
    SOInstancesBatches& instances = *replicator.instances;
    ContentFiles::SaveField(instances, "batches", scatterNote);
    return Format("{0}: {1} instances in {2} batches of up to {3}{4}, {5} hidden", instances.AssetPath(),
        instances.replicasCount(), instances.batchesCount(), replicator.maxReplicas,
        replicator.batchExceeded ? " (too many)" : "", replicator.hidden);
}

std::string Bake(Replicator& replicator)
{
    replicator.Replicate();
    // Replicas without a clone are skipped. Names come from the number of children so far, so they
    // run 0, 1, 2 without gaps. The prefab's path loses its leading slash, and the transforms are
    // local, so they hold relative to the parent.
    Json children = Json::List();
    for (const Replica& replica : replicator.replicas)
        if (const Ref<SceneObject>& clone = replica.clone)
            children.Add(Json::Object({{"name", std::to_string(children.Count())},
                {"extends", replicator.prototypes[size_t(replica.numPrototype)].prefab->AssetPath().substr(1)},
                {"position", WriteField(clone->LocalPosition())}, {"rotation", WriteField(clone->LocalTurn())},
                {"scale", WriteField(clone->LocalScale())}}));
    // The parent's name alone picks the file, and another run replaces its contents.
    std::string path = "/styles/scattered/" + replicator.placingTo->Name + ".object.json";
    ContentFiles::Write(
        path, "// " + std::string(scatterNote) + "\n" + ContentFiles::Readable(Json::Object({{"children", children}})));
    return Format("{0}: {1} objects, {2} hidden", path, int(children.Count()), replicator.hidden);
}
}

/// In the order of the scene, so a cloud keeps away from clones that stand before it.
std::vector<std::string> ScatterBaker::BakeScene()
{
    // The last branch takes whatever is neither a cloud nor a GPU replicator for a Replicator, so
    // a new kind of tool needs a branch before it.
    std::vector<std::string> report;
    for (const Ref<ScatterTool>& tool : FindAll<ScatterTool>(Inactive::Skip))
        if (Ref<PointCloud> cloud = tool.As<PointCloud>())
            report.push_back(Bake(*cloud));
        else if (Ref<GPUReplicator> batcher = tool.As<GPUReplicator>())
            report.push_back(Bake(*batcher));
        else
            report.push_back(Bake(*tool.As<Replicator>()));
    return report;
}
}
