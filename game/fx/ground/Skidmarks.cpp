/*
 * Gathers the marks of the wheels in one TrackRing and turns the ring into a single mesh.
 * StepPhysics() keeps the time that decides whether AddSkidMark() starts a section or drags the
 * last one along. A mark only raises a flag, so however many wheels draw, StepFrame() asks for one
 * rebuild.
 */
#include "game/fx/ground/Skidmarks.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/meshes/Mesh.h"
#include "engine/render/DrawnMesh.h"
#include "engine/render/Quality.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "game/core/bus/Message.h"
#include "game/interfaces/settings/IOptions.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(Skidmarks)

void Skidmarks::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("maxMarks", m_maxMarks)("markWidth", m_markWidth)("updateRate", m_updateRate)("maxHeight", m_maxHeight);
}

void Skidmarks::StepStart()
{
    Ref<DrawnMesh> renderer = Here().Get<DrawnMesh>();
    // The ring takes remainders by maxMarks, and maxHeight divides the texture coordinate, so
    // neither may be zero.
    if (!renderer || m_maxMarks < 1 || m_maxHeight <= 0)
        return Log::Error("Skidmarks needs a DrawnMesh, and maxMarks and maxHeight above 0", this);
    m_ring = TrackRing(m_maxMarks, m_markWidth);
    m_mesh = New<Mesh>();
    renderer->SetMesh(m_mesh);
    m_options->AddSubscriber(*this);
    InitQuality();
}

void Skidmarks::StepDestroy()
{
    if (m_options)
        m_options->RemoveSubscriber(*this);
}

void Skidmarks::Reaction(Message message, Params&)
{
    if (message == Message::SettingsChanged)
        InitQuality();
}

void Skidmarks::InitQuality() { m_active = Quality::Level() > 0; }

int Skidmarks::AddSkidMark(Vec3 position, Vec3 normal, float intensity, int lastIndex)
{
    // The number is handed back unchanged, so the caller keeps its place in the strip.
    if (!m_active)
        return lastIndex;
    m_updateMeshFlag = true;
    position += Here().Position();
    // The slot of a wheel that stood still for long belongs to another strip by now.
    bool movesHead = m_ring.Holds(lastIndex) && !m_newTrackFlag;
    return movesHead ? m_ring.Move(lastIndex, position, normal, intensity)
                     : m_ring.Add(position, normal, intensity, lastIndex);
}

void Skidmarks::StepPhysics()
{
    if (!m_active)
        return;
    m_updateTime += Clock::FixedStep();
    m_newTrackFlag = m_updateTime > m_updateRate;
    // The remainder is carried over so that the average rate holds. With steps of 0.04 and a rate
    // of 0.1, the third step reaches 0.12, starts new sections and leaves 0.02.
    if (m_newTrackFlag)
        m_updateTime -= m_updateRate;
}

void Skidmarks::StepFrame()
{
    if (m_active && m_updateMeshFlag)
        UpdateMesh();
}

void Skidmarks::UpdateMesh()
{
    // The builder reads the ring when it runs, not a snapshot from now, and tests its reference to
    // this component first.
    m_mesh->RebuildWhenRead([self = Ref<Skidmarks>(this)](MeshData& mesh) {
        if (self)
            self->m_ring.BuildMesh(mesh, self->m_maxHeight);
    });
    m_updateMeshFlag = false;
}
}
