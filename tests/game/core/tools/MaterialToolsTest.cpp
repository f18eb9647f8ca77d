/*
 * Checks how a quality level chooses among material variants whose names differ only in their
 * ending, first on meshes in a running scene and then on bare names. The scene test builds meshes
 * that refer to materials by name, switches the level and runs until the replacement shows up on
 * one of them.
 */
#include "game/core/tools/MaterialTools.h"

#include "engine/render/DrawnMesh.h"
#include "engine/render/Material.h"
#include "game/core/tools/MaterialQualityLevel.h"
#include "tests/game/BundlesTest.h"

using namespace engine;
using namespace KV;

class MaterialToolsTest : public BundlesTest
{
protected:
    void SetUp() override
    {
        Use({"materials"});
        BundlesTest::SetUp();
    }
    Ref<DrawnMesh> Draw(const std::string& material)
    {
        DrawnMesh& drawn = MakeObject().Add<DrawnMesh>();
        if (!material.empty())
        {
            drawn.SetSharedMaterial(New<Material>());
            drawn.SharedMaterial().AssetName = material;
        }
        return drawn;
    }
};

TEST_F(MaterialToolsTest, EverythingGetsItsVariant)
{
    Ref<DrawnMesh> road = Draw("Ground_mat"), other = Draw("Flag_mat"), plain = Draw("");
    // Lists the road's material as an extra one too, so the change has to reach secondary
    // materials and not just a mesh's main one.
    other->ExtraMaterials = {road->SharedMaterial()};
    ChangeMaterialQuality(MaterialQualityLevel::MobileMax);
    RunUntil([&] { return road->SharedMaterial().AssetName == "Ground_max"; });
    EXPECT_EQ(road->SharedMaterial().ShaderName(), "Dustline/Ground");
    EXPECT_EQ(other->ExtraMaterials.at(0)->AssetName, "Ground_max");
    EXPECT_EQ(other->SharedMaterial().AssetName, "Flag_mat");
    EXPECT_EQ(plain->SharedMaterial().AssetName, "");
}

TEST_F(MaterialToolsTest, VariantsDifferInTheirEnding)
{
    // The "(Instance)" suffix goes together with the old ending.
    EXPECT_EQ(GetMaterialName(MaterialQualityLevel::MobileMax, "Road_mat (Instance)"), "Road_max");
    EXPECT_EQ(GetMaterialName(MaterialQualityLevel::StanaloneMax, "Road_max"), "Road_umax");
    EXPECT_EQ(GetMaterialName(MaterialQualityLevel::MobileDefault, "Road_umax"), "Road_mat");
}
