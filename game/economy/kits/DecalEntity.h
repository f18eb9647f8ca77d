#pragma once

#include "game/economy/kits/BodyArtEntity.h"
#include "game/interfaces/economy/IDecal.h"

namespace KV
{
/// The definition of a decal. The vehicle's model holds the sticker itself.
class DecalEntity final : public BodyArtEntity, public virtual IDecal
{
public:
    void Fields(engine::FieldList& fields) override;
    void Load(int unitID) override;

    int ID() const override { return ConsumableEntity::ID(); }
    bool IsHidden() const override { return ConsumableEntity::IsHidden(); }
    bool IsVip() const override { return ConsumableEntity::IsVip(); }
    engine::Vec2 Tiling() const { return m_tiling; }

private:
    engine::Vec2 m_tiling{1, 1};
};
}
