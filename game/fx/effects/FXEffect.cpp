/*
 * Stores an effect's row and builds its path in the bundle from the current quality level and
 * location. Path() picks the quality folder first, then adds a location folder if HasVariantFor()
 * finds the location. The location comes from the service handed to Init(), which therefore has to
 * be called before Path() is of use.
 */
#include "game/fx/effects/FXEffect.h"

#include "engine/render/Quality.h"
#include "engine/resources/Fields.h"
#include "game/interfaces/fx/IEffects.h"

using namespace engine;

namespace KV
{
void FXLocationMapper::Fields(FieldList& fields) { fields("name", name)("location", location)("path", path); }

void FXQualityMapper::Fields(FieldList& fields)
{
    fields("name", name)("quality", quality)("locationMapper", locationMapper);
}

FXEffect::FXEffect(int id, std::string path, std::vector<FXQualityMapper> qualityMapper)
    : Resource(id, std::move(path)),
      m_qualityMapper(std::move(qualityMapper))
{
}

void FXEffect::Fields(FieldList& fields)
{
    Resource::Fields(fields);
    // The base keeps the kind as a plain number behind accessors, so a getter and a setter convert
    // it to and from EffectTarget.
    fields(
        "type", [&] { return EffectTarget(Type()); }, [&](EffectTarget type) { SetType(int(type)); });
    fields("rotateEffect", m_rotateEffect)("setParent", m_setParent)("switchable", m_switchable);
    fields("qualityMapper", m_qualityMapper);
}

/// A location that is listed for one quality counts for all.
bool FXEffect::HasVariantFor(FXLocation location) const
{
    return location != FXLocation::Common && std::ranges::any_of(m_qualityMapper, [=](const FXQualityMapper& mapper) {
        return std::ranges::count(mapper.locationMapper, location, &FXLocationMapper::location);
    });
}

std::string FXEffect::Path() const
{
    if (!m_effects)
        return "";
    // The names are one ahead of the levels: level 0 gives Low (1), level 2 gives High (3). A
    // quality that the effect does not list falls back to Common.
    FXQuality quality = FXQuality(Quality::Level() + 1);
    if (!std::ranges::count(m_qualityMapper, quality, &FXQualityMapper::quality))
        quality = FXQuality::Common;
    const FXLocation location = m_effects->Location();
    return Name() + "/" + NameOf(quality) + "/" + (HasVariantFor(location) ? NameOf(location) + "/" : "") + Name();
}
}
