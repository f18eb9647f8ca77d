#pragma once

#include "engine/base/Enum.h"

namespace KV
{
/// What the clan screens ask of the clan controller.
ENGINE_ENUM(ClanAction, Leave = 0, Increase = 1, Exclude = 2, Management = 3, Contribute = 4, PaymentStandard = 5,
    PaymentPremium = 6, CommonFee = 7, PersonalFee = 8, Upgrade = 9, ToAccount = 10, Decrease = 11, TabChanged = 12,
    ClanDetails = 13, BuyGift = 14, AcceptMember = 19, RefuseMember = 20, ReplaceBonus = 21, ForceTutorial = 22,
    CheckNotificationClan = 23, CheckMaintenanceEndsClan = 24, IconManagement = 25)
}
