#pragma once

#include "engine/scene/Component.h"

namespace KV
{
/// An object that belongs on one map only. This edition has none, so instantiating one creates nothing.
struct MapObject
{
    int mapId = -1;

    bool Check(int id) const { return id == mapId; }
    void Instantiate(engine::SceneObject& parent) const {}
};

/// Marks the place of a map's MapObjects. It has no behaviour in this edition.
class MapObjectInstantiator final : public engine::Component
{
};
}
