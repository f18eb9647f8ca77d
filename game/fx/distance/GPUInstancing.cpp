/*
 * Draws batches of scattered instances, thinned out by zoom and distance. Activation makes one
 * instance list for each batch, in the batches' order, so that one index serves both. Before a
 * view is drawn, the reach and density for its zoom are worked out once, and then each batch is
 * tested against them and may add one draw call to the view.
 */
#include "game/fx/distance/GPUInstancing.h"

#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/render/Camera.h"
#include "engine/render/CameraView.h"
#include "engine/render/Material.h"
#include "engine/render/Quality.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "game/fx/distance/SOInstancesBatches.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(SOInstancesParams)
ENGINE_CLASS(GPUInstancing)

void SOInstancesParams::Fields(FieldList& fields)
{
    Asset::Fields(fields);
    fields("countInstances", countInstances)("fovRange", fovRange)("density", density)("densityZoom", densityZoom);
    fields("distance", distance)("distanceZoom", distanceZoom)("distanceFade", distanceFade);
}

void GPUInstancing::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("instParams", m_instParams)("instances", m_instances)("density", m_density)("showCells", m_showCells);
}

void GPUInstancing::StepActivate()
{
    ViewListener::StepActivate();
    if (!m_instParams || !m_instances)
        return Log::Error("GPUInstancing needs instParams and instances", this);
    for (const InstancesBatch& batch : m_instances->batches)
        m_lists.push_back(
            New<InstanceList>(batch.matrices, m_instances->setColors ? batch.colors : std::vector<Vec4>()));
}

void GPUInstancing::StepDeactivate()
{
    ViewListener::StepDeactivate();
    m_lists.clear();
}

void GPUInstancing::BeforeDrawing(CameraView& view)
{
    // Activation leaves no lists when either asset is missing, so this also guards the
    // dereferences below.
    if (m_lists.empty())
        return;
    const SOInstancesParams& params = *m_instParams;
    // The range is passed in reverse, so that a narrow view counts as zoomed in: with 10 to 60, a
    // field of view of 60 gives 0, 35 gives 0.5 and 10 gives 1. A locked value takes 0 instead,
    // which is its value without zoom.
    float zoom = Share(params.fovRange.y, params.fovRange.x, view.TheCamera().FieldOfView);
    float distance = Lerp(params.distance, params.distanceZoom, m_instances->lockDistance ? 0 : zoom) *
        m_instances->distanceMultiplier * Quality::Current().detailReach;
    float density = Lerp(params.density, params.densityZoom, m_instances->lockDensity ? 0 : zoom) * m_density;
    // The smaller count keeps the index inside both lists if the number of batches has changed
    // since activation.
    for (size_t i = 0; i < std::min(m_lists.size(), m_instances->batches.size()); ++i)
        DrawInstances(i, view, distance, density);
}

void GPUInstancing::DrawInstances(size_t index, CameraView& view, float distance, float density) const
{
    constexpr float sphereMargin = 1.02f;
    constexpr float fadedShare = 0.1f;
    const SOInstancesBatches& all = *m_instances;
    const InstancesBatch& batch = all.batches[index];
    Ref<Material> material = all.overrideMaterial ? all.material : batch.material;
    float radius = Length(batch.bound.Extents()) * sphereMargin;
    // Measured to the sphere around the batch's box, so it is negative when the eye is inside, and
    // such a batch is not too far away.
    float toSurface = Distance(view.Eye(), batch.bound.Centre()) - radius;
    if (!material || toSurface > distance || !view.Sees(batch.bound.Centre(), radius))
        return;

    float fade = m_instParams->distanceFade;
    material->SetFloat("_InstDist", distance);
    material->SetFloat("_FadeDist", fade);
    int held = int(m_lists[index]->Poses.size());
    // With a distance of 200, a fade of 100 and a surface 150 away, the share is 0.5 and the
    // factor 0.55. A density of 0.625 then falls to about 0.34, which draws 344 of 1000 instances.
    density *= Lerp(1, fadedShare, Share(distance - fade, distance, toSurface));
    view.Calls.push_back({.Shape = all.overrideMesh ? all.mesh : batch.mesh,
        .Look = material,
        .Layer = all.overrideLayer ? all.layer : batch.layer,
        .CastsShadows = all.shadowCasting,
        .ReceivesShadows = all.recieveShadow,
        .Instances = m_lists[index],
        .InstanceCount = std::min(Rounded(density * float(std::min(held, m_instParams->countInstances))), held)});
}

void GPUInstancing::DrawGizmos(Gizmos& gizmos) const
{
    if (!gizmos.IsSelected || !m_showCells || !m_instances)
        return;
    gizmos.Color = {0.8f, 0.6f, 1, 0.5f};
    for (const InstancesBatch& batch : m_instances->batches)
        gizmos.Box(batch.bound);
}
}
