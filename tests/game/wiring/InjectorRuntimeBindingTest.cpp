/*
 * Checks which contracts a binding component on an object adds to the active container, depending
 * on its bind type and identifier. Create writes the object's resource, makes the object and lets
 * the engine run for a moment. Served then looks up four contracts and turns the answers into a
 * string, such as "it" for both interfaces and nothing else.
 */
#include "game/wiring/InjectorRuntimeBinding.h"

#include "engine/base/objects/Creatable.h"
#include "tests/GameTest.h"

using namespace engine;
using namespace KV;

namespace
{
struct IMaster
{
    virtual ~IMaster() = default;
};
struct ITold
{
    virtual ~ITold() = default;
};
// Stands between the interfaces and the final class, so that "Base" and "Self" give different
// answers.
struct TestMaster : Component, virtual IMaster, virtual ITold
{
};
struct TestTutorMaster final : TestMaster
{
};
ENGINE_CLASS(TestTutorMaster)

struct InjectorRuntimeBindingTest : GameTest
{
    Ref<SceneObject> Create(const std::string& settings)
    {
        // The settings are pasted in as raw JSON members, so they must be valid pairs without a
        // comma at the end.
        Write("resources/Master.object.json",
            R"({ "TestTutorMaster": {}, "InjectorRuntimeBinding": { "components": ["."], )" + settings + "} }");
        Ref<SceneObject> master = Services::Active().Create("Master");
        Run(0.02);
        return master;
    }
    template<class T> bool Has(const std::string& id = "") { return bool(Services::Active().Find<T>(id)); }
    /// Returns one letter for each contract that is bound.
    std::string Served(const std::string& id = "")
    {
        return std::string(Has<IMaster>(id) ? "i" : "") + (Has<ITold>(id) ? "t" : "") +
            (Has<TestMaster>(id) ? "b" : "") + (Has<TestTutorMaster>(id) ? "s" : "");
    }
};

struct BindingCase
{
    std::string type;
    std::string served;
};

struct InjectorRuntimeBindingTypes : InjectorRuntimeBindingTest, testing::WithParamInterface<BindingCase>
{
};

TEST_P(InjectorRuntimeBindingTypes, ChooseTheContracts)
{
    // An identifier of blanks must count as none, because Served() looks up without one.
    Create(R"("identifier": "  ", "bindType": ")" + GetParam().type + "\"");
    EXPECT_EQ(Served(), GetParam().served);
}

INSTANTIATE_TEST_SUITE_P(, InjectorRuntimeBindingTypes,
    testing::Values(BindingCase{"Self", "s"}, BindingCase{"Interfaces", "it"}, BindingCase{"InterfacesAndSelf", "its"},
        BindingCase{"Base", "b"}));

TEST_F(InjectorRuntimeBindingTest, TheNextOneTakesThePlaceOfOneThatIsGone)
{
    Destroy(Create(R"("identifier": "room", "bindType": "Interfaces")"));
    Run(0.02);
    EXPECT_EQ(Served("room"), "");
    Ref<SceneObject> next = Create(R"("identifier": "room", "bindType": "Interfaces")");
    EXPECT_EQ(Served("room"), "it");
    // What is bound under "room" must not answer a lookup without an identifier.
    EXPECT_EQ(Served(), "");
}
}
