/*
 * Describes a kind of shell and, in the same object, holds values of its current use. The first
 * group of members is read and written through Fields, whereas those under "Set at run time" are
 * not stored. Whoever shares a reference to an entry therefore shares its run-time values too.
 */
#pragma once

#include "engine/base/Global.h"
#include "engine/base/objects/Object.h"
#include "engine/resources/Layers.h"
#include "game/interfaces/vehicles/ShellType.h"

#include <string>
#include <vector>

namespace engine
{
class FieldList;
class SoundClip;
class Template;
}

namespace KV
{
/// One entry of the shell database.
class ShellItem final : public engine::Object
{
public:
    ShellItem() = default;
    explicit ShellItem(int id) : id(id) {}

    // Stays -1 until the entry is given an id.
    int id = -1;
    ShellType type = ShellType::Usual;
    std::string name;
    std::string templateName;
    bool trackingOwnersEnabled = false;
    float speed = 1000;
    float maxDistance = 1500;
    float radius = 0.2f;
    bool multipleShotSound = false;
    engine::Ref<engine::SoundClip> shotSound;
    std::vector<engine::Ref<engine::SoundClip>> shotSounds;
    bool multipleBlowSound = false;
    engine::Ref<engine::SoundClip> blowSound;
    std::vector<engine::Ref<engine::SoundClip>> blowSounds;
    engine::Ref<engine::Template> hitTemplate;
    engine::Ref<engine::Template> terrainHitTemplate;
    bool continuousFire = false;
    bool isPrimary = false;

    // Set at run time
    int ownerId = 0;
    int Damage = 0;
    float OwnerSpeed = 0;
    // Separate from `type`: that one belongs to the stored entry, this one is not listed in
    // Fields.
    ShellType shellType = ShellType::Usual;
    int victimId = 0;
    float deltaPos = 0;
    float flightDistance = 0;
    engine::LayerMask hitMask;
    std::vector<engine::Ref<ShellItem>> ownerActiveShells;
    static inline engine::Global<int> currentId;   // for whoever numbers the flights

    bool IsLocal() const;   // this client simulates the owner's vehicle
    bool BotOwns() const;
    engine::Ref<engine::SoundClip> ShotSound() const;   // a random one of `shotSounds`, else `shotSound`
    // Explicit, so that an entry can't turn into its id unnoticed in arithmetic or comparisons.
    explicit operator int() const { return id; }
    std::string ToString() const;

    void Fields(engine::FieldList& fields);
};
}
