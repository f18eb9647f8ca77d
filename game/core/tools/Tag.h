/*
 * Translates tag keys into the spellings that scene objects carry, and compares an object's tag
 * with a key.
 */
#pragma once

#include "engine/base/Enum.h"
#include "engine/scene/SceneObject.h"

namespace Korvane::LiteralKeys::Tag
{
ENGINE_ENUM(Key, Player, Friend, Enemy, CritZone, OutOfMapWarningCollider, OutOfMapCollider)

/// Returns the tag as templates and scenes spell it.
inline const char* Name(Key key)
{
    // Indexed by the key's number, so the entries must keep the order of Key, and a new key needs
    // its entry at the same place.
    constexpr const char* names[] = {"Player", "Friend", "Enemy", "CritZone", "outOfMapWarningCol", "outOfMapCol"};
    return names[static_cast<int>(key)];
}

inline bool CompareTag(const engine::SceneObject& source, Key tag) { return source.Tag == Name(tag); }
}
