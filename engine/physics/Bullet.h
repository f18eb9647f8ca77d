#pragma once

#include "engine/base/maths/Math.h"

#include <btBulletDynamicsCommon.h>

// For the sources of this folder only. Bullet's axes and triangles need no conversion.
namespace engine
{
inline btVector3 ToBullet(Vec3 v) { return {v.x, v.y, v.z}; }
inline btQuaternion ToBullet(Rotation r) { return {r.x, r.y, r.z, r.w}; }
inline btTransform ToBullet(Vec3 position, Rotation turn) { return btTransform(ToBullet(turn), ToBullet(position)); }
inline Vec3 FromBullet(const btVector3& v) { return {v.x(), v.y(), v.z()}; }
inline Rotation FromBullet(const btQuaternion& q) { return {q.x(), q.y(), q.z(), q.w()}; }
}
