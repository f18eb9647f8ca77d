#pragma once

#include "engine/base/Enum.h"
#include "engine/resources/Asset.h"

namespace KV
{
class BillboardsSO;
class ImpostorAsset;

ENGINE_ENUM(ConvertedAtlasSize, x256 = 256, x512 = 512, x1024 = 1024, x2048 = 2048, x4096 = 4096)

/// The settings of a conversion from billboards to impostors. It is data only; the game does not read it.
class SpeedTreeBillboardConverter final : public engine::Asset
{
public:
    using MaxSize = ConvertedAtlasSize;

    struct ConvertData
    {
        bool rotated = false;
        engine::Ref<BillboardsSO> sourceBillboard;
        engine::Ref<ImpostorAsset> impostor;

        void Fields(engine::FieldList& fields);
    };

    std::string atlasName = "atlas";
    MaxSize maxSize = MaxSize::x2048;
    bool fixDensityAlpha = true;
    bool extractAlpha = false;
    bool extractNormalmap = true;
    std::vector<ConvertData> data;

    void Fields(engine::FieldList& fields) override;
};
}
