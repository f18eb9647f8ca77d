#include "game/fx/effects/FXEffect.h"

#include "engine/render/Quality.h"
#include "engine/resources/Fields.h"

using namespace engine;

namespace KV
{
void FXQualityMapper::Fields(FieldList& fields) { fields("quality", quality)("locations", locations); }

void FXEffect::Fields(FieldList& fields)
{
    Resource::Fields(fields);
    fields("type", m_type)("qualityMapper", m_qualityMapper);
}

std::string FXEffect::Path() const
{
    FXQuality quality = FXQuality(Quality::Level() + 1);
    if (!std::ranges::count(m_qualityMapper, quality, &FXQualityMapper::quality))
        quality = FXQuality::Common;
    // A location that is listed for one quality counts for all.
    bool hasLocation = m_location != FXLocation::Common &&
        std::ranges::any_of(m_qualityMapper,
            [this](const FXQualityMapper& mapper) { return std::ranges::count(mapper.locations, m_location); });
    return Name() + "/" + NameOf(quality) + "/" + (hasLocation ? NameOf(m_location) + "/" : "") + Name();
}
}
