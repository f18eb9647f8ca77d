/*
 * Base of the camouflages, holding state that is set while one is painted: the landscape type and
 * a flag for finished colours.
 */
#pragma once

#include "game/economy/kits/BodyArtEntity.h"
#include "game/interfaces/data/FXLocation.h"
#include "game/interfaces/economy/ICamouflage.h"

namespace KV
{
/// The definition of a camouflage. Derived classes create its material.
class CamouflageEntity : public BodyArtEntity, public virtual ICamouflage
{
public:
    void Load(int unitID) override;
    void Apply(IUnitHangar& vehicle) override;

    FXLocation CurrentType() const override { return m_currentType; }
    void SetCurrentType(FXLocation type) override { m_currentType = type; }
    bool SetColorComplete() const override { return m_setColorComplete; }
    void SetSetColorComplete(bool complete) override { m_setColorComplete = complete; }

protected:
    std::vector<engine::Ref<IUIParameter>> Absorption() const override;

private:
    FXLocation m_currentType = FXLocation::Common;
    // Driven by CreateCamouflage in the derived classes: the standard one clears it and sets it
    // again when its colours are applied, the rainbow one sets it before returning.
    bool m_setColorComplete = false;
};
}
