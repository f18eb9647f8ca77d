#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// What a message box asks or tells.
ENGINE_ENUM(MessageBoxType, None = 0, ModuleBoost = 1, TaskUpdate = 2, Notification = 3, NotEnoughMoney = 4,
    UnitSell = 5, BuySlot = 6, Quit = 7, UnitMax = 8, TankBought = 9, Loyalty = 10, ServerSelect = 11,
    QuitToHangar = 12, Reconnect = 13, Disconnect = 14, ServerDataError = 15, InternalError = 16, IncorrectVersion = 17,
    NotEnoughMoneyNotification = 18, BankHostIAPReconnect = 19, ClanLevel = 20, ClanGet = 21, ClansWarning1 = 22,
    ClansWarning2 = 23, ClanExitBan = 24, BuyGoldMine = 25, TestStore = 26, BlockPlayer = 27, SellGoods = 28,
    LeaveGarage = 29, SlowConnection = 30)
}
