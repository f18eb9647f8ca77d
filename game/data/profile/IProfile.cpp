/*
 * Answers the simple questions about a player from the one PlayerRecord that the virtual Record()
 * supplies. An implementation such as Profile therefore only provides the record and needn't
 * override these getters.
 */
#include "game/interfaces/data/IProfile.h"

#include "game/interfaces/data/PlayerRecord.h"

using namespace engine;

namespace KV
{
std::string IProfile::PlayerEmail() const { return Record().email; }
bool IProfile::PlayerEmailConfirmed() const { return Record().emailConfirmed; }
int IProfile::LastLevelUpAward() const { return Record().lastLevelUpAward; }
bool IProfile::IsGameRated() const { return Record().isGameRated; }
double IProfile::LastVisit() const { return Record().lastVisit; }
int IProfile::CurrentVehicle() const { return Record().currentVehicle; }
int IProfile::DailyBonusIndex() const { return Record().dailyBonusIndex; }
bool IProfile::DailyBonusIsObtained() const { return Record().dailyBonusIsObtained; }
int IProfile::LaunchesCount() const { return Record().launchesCount; }
int IProfile::DaysInARow() const { return Record().daysInARow; }
bool IProfile::SocialActivated() const { return Record().socialActivated; }
// Gives a reference into the record, not a copy: it shows later changes and must not be kept
// longer than the record. Achievements does the same.
const OrderedMap<std::string, KorvaneOffersStatus>& IProfile::KorvaneOffers() const { return Record().korvaneOffers; }
bool IProfile::SendConversionAllowed() const { return Record().sendConversionAllowed; }
int64_t IProfile::NextDayTimestamp() const { return Record().nextDayTimestamp; }
int IProfile::EndBanTimeForJoinClan() const { return Record().endBanTimeForJoinClan; }
// This is the stored Json itself, so reading its content is left to the caller.
const Json& IProfile::Achievements() const { return Record().achievements; }
}
