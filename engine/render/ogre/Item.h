/*
 * Carries the draw calls of a frame into OGRE's render queue. The drawer fills Items, and
 * Submission hands them to the queue whenever OGRE walks the scene. For each one OGRE then asks
 * for shape, place and material, lets preRender adjust the state that the material leaves open,
 * draws, and calls postRender. An Item points at its material and possibly into itself, so neither
 * may move before the frame is drawn.
 */
#pragma once

#include "engine/render/Lamps.h"
#include "engine/render/ogre/Shaders.h"

#include <OgreMovableObject.h>
#include <OgrePass.h>
#include <OgreRenderOperation.h>
#include <OgreRenderQueue.h>
#include <OgreRenderSystem.h>
#include <OgreRenderable.h>
#include <OgreTechnique.h>
#include <optional>

namespace engine
{
/// One draw call of the current frame.
class Item : public Ogre::Renderable
{
public:
    const Ogre::MaterialPtr* Look = nullptr;
    Ogre::RenderOperation Shape;
    Ogre::Matrix4 Place = Ogre::Matrix4::IDENTITY;
    Ogre::Vector4 Values[3] = {Ogre::Vector4::ZERO, Ogre::Vector4::ZERO, Ogre::Vector4::ZERO};   // by Shaders::Own
    Ogre::TexturePtr Picture;   // of its material, for the last texture unit of its shader
    std::optional<Ogre::CompareFunction> DepthTest;   // of the two passes of an outline
    Ogre::StencilState Stencil;
    float Depth = 0;   // squared
    uint8_t Group = Ogre::RENDER_QUEUE_MAIN;

    /// Items are kept from frame to frame.
    void Reset(const Ogre::MaterialPtr& look, const Ogre::RenderOperation& shape)
    {
        Look = &look;
        Shape = shape;
        Place = Ogre::Matrix4::IDENTITY;
        std::ranges::fill(Values, Ogre::Vector4::ZERO);
        Picture.reset();
        // Lets go of the buffer that an earlier Narrow took hold of, as this item may not be
        // narrowed again.
        m_range.indexBuffer.reset();
        DepthTest.reset();
        Stencil = {};
        Depth = 0;
        Group = Ogre::RENDER_QUEUE_MAIN;
    }

    /// Tells the shader of a lit thing which lamps to reckon with.
    void SetLamps(Lamps::Range lamps)
    {
        // SetMainTexture fills all of the same vector, so an item can hold either lamps or a
        // texture's scale and offset.
        Values[Shaders::More].y = float(lamps.First);
        Values[Shaders::More].z = float(lamps.End);
    }

    /// Draws only this range of the shape's indices.
    void Narrow(size_t firstIndex, size_t indexCount)
    {
        // The shape's own index data may be shared, so the range goes into m_range and the shape
        // is pointed there. A copy of a narrowed item would still point into the first one.
        m_range.indexBuffer = Shape.indexData->indexBuffer;
        m_range.indexStart = firstIndex;
        m_range.indexCount = indexCount;
        Shape.indexData = &m_range;
    }

    bool preRender(Ogre::SceneManager*, Ogre::RenderSystem* device) override
    {
        if (Picture)
            device->_setTexture((*Look)->getTechnique(0)->getPass(0)->getNumTextureUnitStates() - 1, true, Picture);
        // Tests depth without writing it.
        if (DepthTest)
            device->_setDepthBufferParams(true, false, *DepthTest);
        if (Stencil.enabled)
            device->setStencilState(Stencil);
        return true;
    }
    void postRender(Ogre::SceneManager*, Ogre::RenderSystem* device) override
    {
        // The stencil test would otherwise stay on for the items drawn next.
        if (Stencil.enabled)
            device->setStencilCheckEnabled(false);
    }

    const Ogre::MaterialPtr& getMaterial() const override { return *Look; }
    void getRenderOperation(Ogre::RenderOperation& operation) override { operation = Shape; }
    void getWorldTransforms(Ogre::Matrix4* place) const override { *place = Place; }
    Ogre::Real getSquaredViewDepth(const Ogre::Camera*) const override { return Depth; }
    const Ogre::LightList& getLights() const override
    {
        // Returned by reference, hence static. Lamps reach the shader through Values instead.
        static const Ogre::LightList none;
        return none;
    }
    void _updateCustomGpuParameter(
        const Ogre::GpuProgramParameters::AutoConstantEntry& entry, Ogre::GpuProgramParameters* values) const override
    {
        // The constant's data is the index into Values.
        values->_writeRawConstant(entry.physicalIndex, Values[entry.data], entry.elementCount);
    }

private:
    Ogre::IndexData m_range;
};

/// The only object in OGRE's scene. It submits the renderables that the drawer has chosen.
class Submission final : public Ogre::MovableObject
{
public:
    std::vector<Item*> Items;

    const Ogre::String& getMovableType() const override
    {
        static const Ogre::String type = "Submission";
        return type;
    }
    // Infinite, so that OGRE never culls the submission and with it the whole frame.
    const Ogre::AxisAlignedBox& getBoundingBox() const override { return Ogre::AxisAlignedBox::BOX_INFINITE; }
    Ogre::Real getBoundingRadius() const override { return 0; }
    void _updateRenderQueue(Ogre::RenderQueue* queue) override
    {
        for (Item* item : Items)
            queue->addRenderable(item, item->Group, Ogre::Renderable::DEFAULT_PRIORITY);
    }
    void visitRenderables(Ogre::Renderable::Visitor*, bool) override {}
};
}
