#pragma once

#include "game/fx/effects/Resource.h"
#include "game/interfaces/data/FXLocation.h"
#include "game/interfaces/fx/EffectTarget.h"

namespace KV
{
class IEffects;

/// The folders of an effect's variants: Low is for quality level 0, and so on. Common serves all other levels.
ENGINE_ENUM(FXQuality, Common = 0, Low = 1, Medium = 2, High = 3)

/// A location for which an effect has a variant.
struct FXLocationMapper
{
    static constexpr const char* KeyField = "location";
    void Fields(engine::FieldList& fields);

    std::string name = "Location Name";
    FXLocation location = FXLocation::Common;
    FXLocation path = FXLocation::Common;   // stored for authoring tools
};

/// A quality for which an effect has a variant.
struct FXQualityMapper
{
    static constexpr const char* KeyField = "quality";
    void Fields(engine::FieldList& fields);

    std::string name = "Quality Name";
    FXQuality quality = FXQuality::Common;
    std::vector<FXLocationMapper> locationMapper;
};

/// An effect in the table. Its variants lie in folders: "Dust/High/Desert/Dust" in place of "Dust/Common/Dust".
class FXEffect final : public Resource
{
public:
    FXEffect() = default;
    FXEffect(int id, std::string path, std::vector<FXQualityMapper> qualityMapper);

    void Fields(engine::FieldList& fields) override;
    /// The service tells the current location. Without one the path is empty.
    void Init(const engine::Ref<IEffects>& effects) { m_effects = effects; }
    void SetQialityMapper(std::vector<FXQualityMapper> qualityMapper) { m_qualityMapper = std::move(qualityMapper); }
    std::string Path() const override;

    // Flags for authoring tools; playing ignores them.
    bool Rotate() const { return m_rotateEffect; }
    bool SetParent() const { return m_setParent; }
    bool Switchable() const { return false; }   // whatever is stored

private:
    bool HasVariantFor(FXLocation location) const;

    bool m_rotateEffect = true;
    bool m_setParent = false;
    bool m_switchable = false;
    std::vector<FXQualityMapper> m_qualityMapper;
    engine::Ref<IEffects> m_effects;
};
}
