#pragma once

#include "game/interfaces/data/link/Status.h"
#include "game/interfaces/ui/KELWindow.h"
#include "tests/game/road/BattleTest.h"

namespace KV
{
class Currency;
class IUnitHangar;
}

/// The ways through the garage that the tests of its screens share. A ready player owns cars 1 to 3.
class GarageRoadTest : public BattleTest
{
protected:
    /// Changes the record that a ready player starts with, such as "Silver".
    void SetStartValue(const std::string& key, engine::Json value);
    /// Starts the server and the game, and goes into the hangar.
    void Begin() { StartInHangar(); }
    /// The same with a player whose level earns him the full-screen sale. It is open afterwards.
    void BeginWithSale();
    /// Multiplies all prices of the server's table "options".
    static void RaisePrices(engine::Json& table, int factor);
    void Restart();
    /// Wins the running battle against one bot and closes the result windows. Returns the silver that it has earned.
    int64_t WinAndReturn();
    /// Lets answers arrive and animations end.
    void Settle() { Run(0.8); }

    static KV::Currency& Balance();
    static KV::IUnitHangar& Car(int id);
    /// How many of a consumable the car carries.
    static int CountOf(int car, int consumable);
    static bool IsOpen(KV::KELWindow window);

    /// Clicks, then settles.
    void Use(KV::KELWindow window, const std::string& path);
    void UseText(KV::KELWindow window, const std::string& text);
    /// A card of the bottom panel: a car or, in the shop, goods.
    void UseCard(size_t index);
    /// The shop's card of the item with this id, if it has one.
    static std::optional<size_t> CardOf(int item);
    void UseItem(int id);
    /// An entry of the open drop-down list, which lies above all windows.
    void UseOption(const std::string& text);
    static size_t CardCount();
    /// The action button of the production with this id on the map.
    static KV::KELView& ProductionButton(int id);
    void Back() { Use(KV::KELWindow::PanelTop, "Back"); }
    /// Opens the rewarded-video window as after a battle, with the shipped rewards. The server will grant none.
    void OfferVideos();
    void OpenTree();
    /// Opens the preview of a car from the tree.
    void Preview(const std::string& car);
    void OpenShop(const std::string& tab);
    void OpenBank(const std::string& tab);
    /// Fails unless a message box shows this text; then presses the button.
    void AnswerBox(const std::string& expected, const std::string& button);
};
