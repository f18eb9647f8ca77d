#pragma once

#include "game/fx/effects/Resource.h"
#include "game/interfaces/data/FXLocation.h"
#include "game/interfaces/fx/EffectTarget.h"

namespace KV
{
/// A folder of effects for one level of graphics quality: that level and one more.
ENGINE_ENUM(FXQuality, Common = 0, Low = 1, Medium = 2, High = 3)

/// Says that an effect looks different at this quality, and on which maps.
struct FXQualityMapper
{
    static constexpr const char* KeyField = "quality";
    void Fields(engine::FieldList& fields);

    FXQuality quality = FXQuality::Common;
    std::vector<FXLocation> locations;
};

/// An effect in the table. Its variants lie in folders: "Dust/High/Desert/Dust" in place of "Dust/Common/Dust".
class FXEffect final : public Resource
{
public:
    void Fields(engine::FieldList& fields) override;

    EffectTarget Type() const { return m_type; }
    std::string Path() const override;
    void SetLocation(FXLocation location) { m_location = location; }

private:
    EffectTarget m_type = EffectTarget::None;
    std::vector<FXQualityMapper> m_qualityMapper;
    FXLocation m_location = FXLocation::Common;   // of the current map
};
}
