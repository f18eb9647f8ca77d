/*
 * Plain kit objects made from an editor definition or from another kit, of which they take over
 * only the id.
 */
#pragma once

#include "game/economy/kits/BodykitInEditor.h"
#include "game/interfaces/economy/IDecal.h"
#include "game/interfaces/economy/IStatGainer.h"

namespace KV
{
class Bodykit : public engine::Object, public virtual IStatGainer
{
public:
    explicit Bodykit(const BodykitInEditor& definition) : id(definition.id) {}
    explicit Bodykit(const IBodyKit& kit) : id(kit.ID()) {}

    int id;
};

class Decal final : public Bodykit, public virtual IDecal
{
public:
    explicit Decal(const DecalInEditor& definition) : Bodykit(definition) {}
    explicit Decal(const IDecal& decal) : Bodykit(decal) {}

    int ID() const override { return id; }
    /* Hidden and VIP are fixed here, whatever the source of the decal says. */
    bool IsHidden() const override { return false; }
    bool IsVip() const override { return false; }
};
}
