#pragma once

#include "engine/resources/Asset.h"
#include "game/interfaces/fx/IridescenceGradients.h"

namespace KV
{
/// What shimmering camouflages have in common.
class CamouflagesSO final : public engine::Asset
{
public:
    std::string megaCamoShader;
    engine::Ref<engine::Texture> defaultCubemap;   // for camouflages without one
    std::vector<IridescenceGradients> iridescences{1};

    void Fields(engine::FieldList& fields) override;
};
}
