/*
 * Prepares a battle on a bare, flat map and offers the helpers that vehicle tests build on. The
 * constructor lays down the edits of the map and the rules, which the battle reads when Begin
 * enters it. Begin also fills the references behind Car, Enemy and Friend, so those can't be used
 * earlier, while ExtendCar has to come before it.
 */
#include "tests/game/vehicles/ArenaTest.h"

#include "engine/base/Format.h"
#include "engine/physics/BoxShape.h"
#include "engine/resources/Extended.h"
#include "engine/scene/templates/Template.h"
#include "game/bots/ai/BotAI.h"

using namespace engine;

using namespace KV;

namespace
{
// Replaces the map's objects with a plain floor and switches off its borders. The floor box is 2
// high and centred at -1, so its upper face lies exactly at height 0, the level on which tests
// place cars.
void FlattenMap(Json& scene)
{
    scene.Set("extends", "styles/battle");
    std::vector<Json>& objects = scene.At("objects").Items();
    for (Json& object : objects)
        if (object["name"].Text() == "Borders")
            object.Set("active", false);
        else if (object["name"].Text() == "Bonuses")   // bots need one point to patrol to
            object.Set("children", *Json::Parse(R"([{ "name": "Repair", "children": [
                { "name": "0", "extends": "styles/battle/bonusPoint", "position": [-95, 0, 95] }] }])"));
    objects.push_back(*Json::Parse(R"({ "name": "Ground", "layer": "Terrain", "static": true,
        "BoxShape": { "center": [0, -1, 0], "size": [220, 2, 220] } })"));
}
}

ArenaTest::ArenaTest()
{
    SetBots(5);
    SetBotLives(1);
    EditContent("bundles/maps/scnb_flotsa_1/scnb_flotsa_1.scene.json", FlattenMap);
    EditTable("rules", OwnAllCars);
}

void ArenaTest::OwnAllCars(Json& rules)
{
    Json& player = rules.At("readyPlayer");
    // Keeps a single entry of the vehicles list and lets it name all ten cars, so they share that
    // entry's other values.
    player.At("vehicles").Items().resize(1);
    player.At("vehicles").Items().front().Set("ids", Json::List({1, 2, 3, 4, 5, 6, 7, 8, 9, 10}));
    player.At("record").Set("TavroSlots", 10);
}

void ArenaTest::ExtendCar(int unitId, const std::string& description)
{
    // The first car's folder has a name of its own; the others are just the number in two digits,
    // so 7 becomes "07".
    const std::string bundle = unitId == Dustfinch ? "01_bmp-1" : Format("{0:D2}", unitId);
    EditContent("bundles/units/" + bundle + "/Battle.object.json",
        [&](Json& car) { car = Extended(car, Json::Parse(description).value()); });
}

void ArenaTest::Begin(int unitId)
{
    EnterBattle(unitId);
    m_car = Battle().CurrentUnit().As<TankControllerVN>();
    m_enemies = Enemies();
    m_friends = Allies();
    Vec3 waitingPlace{60, 0, 100};
    for (const auto& [id, unit] : Battle().Units())
        if (unit->IsBot())
        {
            unit->BotAI().As<BotAI>()->SetDisabled(true);
            // The place moves on by 7 before it is used, so the first bot stands at x = 67, the
            // next at 74, and none overlap.
            Park(*unit, waitingPlace += {7, 0, 0});
        }
}

Ref<SceneObject> ArenaTest::Create(const std::string& description)
{
    // Extensions are resolved here, so a description may use "extends" just as a file does.
    const Json whole = WithExtensions(Json::Parse(description).value(), "test");
    return Services::Active().Create(New<Template>(std::make_shared<const Json>(whole), "test"));
}

Ref<SceneObject> ArenaTest::Wall(Vec3 centre, Vec3 size)
{
    SceneObject& wall = MakeObject("Wall");
    wall.SetPosition(centre);
    wall.Add<BoxShape>().SetSize(size);
    return wall;
}

Ref<FakeListener> ArenaTest::Listen(ISender& sender)
{
    Ref<FakeListener> listener = New<FakeListener>();
    sender.AddSubscriber(listener);
    return listener;
}

double ArenaTest::SecondsUntil(const std::function<bool()>& reached)
{
    const double start = Time().Time();
    RunUntil(reached);
    return Time().Time() - start;
}
