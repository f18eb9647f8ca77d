/*
 * Checks which parts of a car count as paint, how a camouflage is laid on them and taken off, and
 * how a shimmering body changes its material and gets it back. The fixture writes a small project
 * as files: a palette, two meshes and a car whose children differ in name, tag and components. The
 * painting tests hand a camouflage to the container on that car, run a frame where the paint has
 * to wait for one, and read the colour back from a part's own material.
 */
#include "game/interfaces/fx/MaterialsContainer.h"

#include "engine/render/DrawnMesh.h"
#include "engine/render/Material.h"
#include "engine/render/Texture.h"
#include "engine/resources/Resources.h"
#include "game/economy/kits/CamouflageEntity.h"
#include "game/fx/materials/MegaCamouflage.h"
#include "game/interfaces/fx/CamouflagesSO.h"
#include "tests/GameTest.h"

using namespace engine;
using namespace KV;

namespace
{
/// Ready when the test says so.
class SlowCamouflage final : public CamouflageEntity
{
public:
    explicit SlowCamouflage(Colour colour) : colour(colour) {}

    // Colours a copy, so the material passed in is left as it was. The location plays no part.
    Ref<Material> CreateCamouflage(Ref<Material> material, FXLocation) override
    {
        Ref<Material> painted = material->Copy();
        painted->SetColour("_CamColor", colour);
        return painted;
    }

    Colour colour;
};

// Builds one car with the container at its root and eight children, each child a case for the
// choice of what is paint.
class MaterialsContainerTest : public GameTest
{
protected:
    void SetUp() override
    {
        // The tag is declared here because Flag_paint, further down, carries it.
        Write("project.json", R"({ "palette": { "rust": "#AA5522" }, "tags": ["IgnoreMaterials"] })");
        // Body takes its colour through a "paint" entry of its own, while Crate names rust
        // directly. That is the one difference that keeps Crate_paint from being painted.
        Write("resources/Body.mesh.json", R"({ "paint": "rust", "parts": [{ "box": [1, 1, 1], "color": "paint" }] })");
        Write("resources/Crate.mesh.json", R"({ "parts": [{ "box": [1, 1, 1], "color": "rust" }] })");
        // The first three are the ones to be painted. Roof_PAINT counts although it is inactive
        // and in capitals. Shadow_paint differs from shadow_paint by its capital alone, Seat lacks
        // the ending, Smoke_paint has particles and Flag_paint has the ignored tag.
        Write("resources/Car.object.json", R"({ "MaterialsContainer": {}, "children": [
            { "name": "Roof_PAINT", "active": false, "DrawnMesh": { "mesh": "Body" } },
            { "name": "CarBody_paint", "DrawnMesh": { "mesh": "Body" } },
            { "name": "shadow_paint", "DrawnMesh": { "mesh": "Body" } },
            { "name": "Shadow_paint", "DrawnMesh": { "mesh": "Body" } },
            { "name": "Seat", "DrawnMesh": { "mesh": "Body" } },
            { "name": "Crate_paint", "DrawnMesh": { "mesh": "Crate" } },
            { "name": "Smoke_paint", "DrawnMesh": { "mesh": "Body" }, "Particles": {} },
            { "name": "Flag_paint", "tag": "IgnoreMaterials", "DrawnMesh": { "mesh": "Body" } }] })");
        GameTest::SetUp();
        car = Services::Active().Create("Car");
        container = car->Get<MaterialsContainer>();
        Frame();
    }
    static Ref<SlowCamouflage> Camouflage(Colour colour)
    {
        InjectionNotes unfilled;   // it needs no services here
        return New<SlowCamouflage>(colour);
    }
    DrawnMesh& Part(const char* name) { return *car->Find(name)->Get<DrawnMesh>(); }
    // Reads the same property that SlowCamouflage writes, and from the part's own material, not
    // the shared one.
    Colour PaintOf(const char* name) { return Part(name).OwnMaterial().GetColour("_CamColor"); }

    Ref<SceneObject> car;
    Ref<MaterialsContainer> container;
    // The palette's #AA5522 as fractions: AA is 170, 55 is 85 and 22 is 34, each over 255.
    const Colour rust{170 / 255.f, 85 / 255.f, 34 / 255.f};
};
}

TEST_F(MaterialsContainerTest, PaintsOnlyWhatIsPaint)
{
    std::vector<std::string> names;
    for (const Ref<DrawnMesh>& renderer : container->Renderers())
        names.push_back(renderer->Here().Name);
    // Comparing whole vectors checks the order too: the renderers come in the order of the car's
    // children.
    EXPECT_EQ(names, (std::vector<std::string>{"Roof_PAINT", "CarBody_paint", "shadow_paint"}));
}

TEST_F(MaterialsContainerTest, PaintsWhenTheColoursHaveComeAndRestoresTheFirstPaint)
{
    Ref<SlowCamouflage> blue = Camouflage(Colour::Blue);
    Ref<SlowCamouflage> green = Camouflage(Colour::Green);
    container->DrawCamouflage(blue, FXLocation::Desert);
    // Blue is not complete yet, so this frame must leave the first paint alone.
    Frame();
    EXPECT_EQ(PaintOf("CarBody_paint"), rust);
    // Completion is enough: the paint must follow by the next frame, without a second call to
    // DrawCamouflage.
    blue->SetSetColorComplete(true);
    Frame();
    EXPECT_EQ(PaintOf("CarBody_paint"), Colour::Blue);
    EXPECT_EQ(PaintOf("Roof_PAINT"), Colour::Blue);
    EXPECT_EQ(PaintOf("Seat"), rust);

    container->DrawCamouflage(green, FXLocation::Desert);
    // An empty camouflage asks for the first paint back. It also takes the place of green, which
    // is still waiting, so that green's completion afterwards must change nothing.
    container->DrawCamouflage({}, FXLocation::Desert);   // before its colours have come
    green->SetSetColorComplete(true);
    Frame();
    EXPECT_EQ(PaintOf("CarBody_paint"), rust);

    // Blue has been complete since earlier, so it is the switch alone that keeps the car rust.
    container->SwitchOn(false);
    container->DrawCamouflage(blue, FXLocation::Desert);
    Frame();
    EXPECT_EQ(PaintOf("CarBody_paint"), rust);
}

TEST_F(MaterialsContainerTest, OnlyARainbowCamouflageShimmers)
{
    Write("resources/Shimmer.asset.json", R"({ "CamouflagesSO": { "megaCamoShader": "Dustline/Car shader" } })");
    Write("resources/Rainbow.asset.json", R"({ "RainbowCamouflageEntity": { "cam": "Shimmer" } })");
    // A gradient texture on the part's own material is the sign of the shimmer.
    auto shimmers = [&] { return bool(Part("Roof_PAINT").OwnMaterial().GetTexture("_Gradient")); };
    container->DrawCamouflage(Resources::Load<ICamouflage>("Rainbow"), FXLocation::Desert);
    EXPECT_TRUE(shimmers());

    Ref<SlowCamouflage> blue = Camouflage(Colour::Blue);
    // Blue is made complete before it is drawn, so its paint is expected at once, with no frame in
    // between. It must also take the gradient away.
    blue->SetSetColorComplete(true);
    container->DrawCamouflage(blue, FXLocation::Desert);
    EXPECT_FALSE(shimmers());
    EXPECT_EQ(PaintOf("Roof_PAINT"), Colour::Blue);
}

TEST_F(MaterialsContainerTest, KeepsTheColourOfWhatIsHighlighted)
{
    DrawnMesh& seat = Part("Seat");
    // GetMat finds nothing until GetInitedMat has been called for this renderer. That call also
    // keeps the present look, rust, as the one Recover returns to.
    EXPECT_FALSE(container->GetMat(seat));
    ASSERT_TRUE(container->GetInitedMat(seat));
    seat.OwnMaterial().SetColour("_CamColor", Colour::Red);
    container->Recover(seat);
    EXPECT_EQ(PaintOf("Seat"), rust);
    seat.OwnMaterial().SetColour("_CamColor", Colour::Green);
    // Replaces the kept look with the present green, so the next Recover gives green and no longer
    // rust.
    container->RewriteMaterial(seat);
    seat.OwnMaterial().SetColour("_CamColor", Colour::Red);
    container->Recover(seat);
    EXPECT_EQ(PaintOf("Seat"), Colour::Green);
}

TEST_F(MaterialsContainerTest, AShimmeringBodyGetsItsOwnLookBack)
{
    Write("resources/Shimmer.asset.json",
        R"({ "CamouflagesSO": { "megaCamoShader": "Dustline/Car shader", "iridescences": [{}, {}, {}] } })");
    Write("resources/Shiny.object.json", R"({ "MegaCamouflage": { "camouflages": "Shimmer", "_index": 1 }, "children": [
        { "name": "Body", "DrawnMesh": { "mesh": "Body" } }, { "name": "Crate", "DrawnMesh": { "mesh": "Crate" } }] })");
    Ref<SceneObject> shiny = Services::Active().Create("Shiny");
    Ref<MegaCamouflage> camouflage = shiny->Get<MegaCamouflage>();
    DrawnMesh& body = *shiny->Find("Body")->Get<DrawnMesh>();
    // Seat wears the same Body mesh, so its shared material serves as the look without shimmer.
    // The materials are compared by address.
    Material* own = &Part("Seat").SharedMaterial();
    Material* crate = &shiny->Find("Crate")->Get<DrawnMesh>()->SharedMaterial();
    // The second round shows that the shimmer comes back after being switched off, and not just
    // the first time.
    for (int round = 0; round < 2; ++round)
    {
        Frame();
        EXPECT_NE(&body.SharedMaterial(), own);
        EXPECT_EQ(&shiny->Find("Crate")->Get<DrawnMesh>()->SharedMaterial(), crate);
        camouflage->SwitchOn(false);
        EXPECT_EQ(body.SharedMaterial().AssetName.find("MegaCamo"), std::string::npos);
        camouflage->SwitchOn(true);
    }
    // With three iridescences the index is held between 0 and 2: 7 becomes 2 and -1 becomes 0.
    camouflage->SetIndex(7);
    EXPECT_EQ(camouflage->Index(), 2);
    camouflage->SetIndex(-1);
    EXPECT_EQ(camouflage->Index(), 0);
}

TEST(IridescenceGradients, AreBakedIntoARowOfPixels)
{
    std::vector<uint8_t> pixels = IridescenceGradients().Texture()->Pixels();
    // At four bytes a pixel, 1024 bytes are 256 pixels. The checks below read the first and the
    // last of them, the two ends of the row.
    ASSERT_EQ(pixels.size(), 1024u);
    EXPECT_EQ(std::vector(pixels.begin(), pixels.begin() + 4), (std::vector<uint8_t>{255, 235, 4, 128}));
    EXPECT_EQ(std::vector(pixels.end() - 4, pixels.end()), (std::vector<uint8_t>{255, 1, 0, 179}));
}
