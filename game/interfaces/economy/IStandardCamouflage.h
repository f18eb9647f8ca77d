/*
 * Adds to a paintable camouflage the data it is painted from: mask, tiling and colours, the latter
 * both as a list of pairs and as a map by property key.
 */
#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/base/maths/Math.h"
#include "game/interfaces/economy/ICamouflage.h"

namespace KV
{
class PropertyKeyColorPair;
enum class FXLocation : int;

/// A camouflage of a mask and colours that depend on the map's landscape.
class IStandardCamouflage : public virtual ICamouflage
{
public:
    virtual const std::vector<PropertyKeyColorPair>& Colors() const = 0;
    virtual const engine::OrderedMap<std::string, engine::Colour>& PropertyKeysToColors() const = 0;
    virtual engine::Vec2 Tiling() const = 0;
    virtual std::string MaskPropertyKey() const = 0;
    virtual bool IsNational() const = 0;
    // Returns a reference, as Colors does, so the set must live on after the call and can't be a
    // local built for it.
    virtual const engine::OrderedMap<std::string, engine::Colour>& GetColorSet(FXLocation location) const = 0;
};
}
