/*
 * Converts the engine's vectors and rotations to OGRE's, mirroring the z axis on the way.
 */
#pragma once

#include "engine/base/maths/Math.h"

#include <OgreQuaternion.h>
#include <OgreVector.h>

namespace engine
{
// OGRE's z runs backwards.
inline Ogre::Vector3 ToOgre(Vec3 v) { return {v.x, v.y, -v.z}; }
// Mirroring z reverses turns about x and y, but not those about z.
inline Ogre::Quaternion ToOgre(Rotation r) { return {r.w, -r.x, -r.y, r.z}; }
}
