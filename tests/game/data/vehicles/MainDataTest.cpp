/*
 * Checks the slot lookups of the main data and the sets of vehicles it derives from status, damage
 * and removal. The fixture is GarageTest under another name, so the ids and counts come from the
 * garage it sets up.
 */
#include "game/core/bus/Message.h"
#include "game/core/values/CurrencyValue.h"
#include "game/interfaces/data/DataType.h"
#include "game/interfaces/data/IUnitHangar.h"
#include "game/interfaces/data/consumables/ConsumableSlotType.h"
#include "game/interfaces/data/consumables/IUIConsumable.h"
#include "game/interfaces/data/link/Status.h"
#include "tests/game/data/GarageTest.h"

using namespace engine;
using namespace KV;

using MainDataTest = GarageTest;

TEST_F(MainDataTest, SlotsAreFoundByIdAndByNumber)
{
    // Numbers count from zero within a type, so number 1 is the second ammunition slot, id 9. A
    // failed lookup gives -1, or None for a type.
    EXPECT_EQ(mainData->GetSlotIDByNumber(ConsumableSlotType::Ammunition, 1), 9);
    EXPECT_EQ(mainData->GetSlotIDByNumber(ConsumableSlotType::Ammunition, 2), -1);
    EXPECT_EQ(mainData->GetNumberBySloId(4), 2);
    EXPECT_EQ(mainData->GetNumberBySloId(99), -1);
    EXPECT_EQ(mainData->GetSlotTypeById(13), ConsumableSlotType::Wheels);
    EXPECT_EQ(mainData->GetSlotTypeById(99), ConsumableSlotType::None);

    Write("resources/Twice.object.json", R"({ "MainData": { "consumableIDsBySlotTypes": [
        { "type": "Wheels", "IDs": [1] }, { "type": "Wheels", "IDs": [1] }] } })");
    Expect("the slot type Wheels is listed twice");
    Expect("the slot id 1 is listed twice");
    Services::Project().Create("Twice");
}

TEST_F(MainDataTest, OwnVehiclesAreThoseBought)
{
    EXPECT_FALSE(mainData->SelectedHangarUnit());
    EXPECT_EQ(mainData->Group(), 0);
    // The selected unit and the group follow from the status change alone; no separate selection
    // is made.
    Vehicle(6)->ChangeStatus(Status::Bought);
    EXPECT_EQ(mainData->SelectedHangarUnit(), Vehicle(6));
    EXPECT_EQ(mainData->Group(), 1);

    Vehicle(6)->SetIsDestroyed(true);
    EXPECT_FALSE(mainData->HasAliveUnits());
    // Going back to the hangar is what makes the destroyed vehicle count as alive again.
    ui->Event(Message::ToHangar);
    EXPECT_TRUE(mainData->HasAliveUnits());

    mainData->RemoveVehicle(2);
    EXPECT_EQ(mainData->GetUnitsByCountry(0).size(), 2u);
    EXPECT_TRUE(mainData->GetUnitsByCountry(1).empty());
}
