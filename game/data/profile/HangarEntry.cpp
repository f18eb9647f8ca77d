/*
 * Picks the next window, map or request on the player's way to the hangar from a few flags.
 * PressKey and AcceptLicense lead to LogIn, which goes on through the profile's CheckBloc, and
 * that calls Open. Open asks only for the first thing missing, so it has to be called again after
 * each step.
 */
#include "game/data/profile/HangarEntry.h"

#include "engine/base/OrderedMap.h"
#include "game/core/bus/Message.h"
#include "game/core/log/ILogger.h"
#include "game/interfaces/data/DataKey.h"
#include "game/interfaces/data/DataType.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/maps/MapType.h"
#include "game/interfaces/social/ISocialSettings.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/ui/VNPage.h"

using namespace engine;

namespace KV
{
void HangarEntry::PressKey()
{
    m_isKeyPressed = true;
    m_logger->Log(
        "newUser: {0}, skipLogin: {1}, IsLoggedIn: {2}", isNewUser, isLoginSkipped, m_socialSettings->IsLoggedIn());
    if (isLicenseAccepted)
        LogIn();
    else
        m_profile.Event(Message::LayoutRequest, {KELWindow::License});
}

void HangarEntry::AcceptLicense()
{
    isLicenseAccepted = true;
    LogIn();
}

void HangarEntry::LogIn()
{
    // The login window is only for a new user who has neither skipped the login nor logged in to a
    // network.
    if (!isNewUser || isLoginSkipped || m_socialSettings->IsLoggedIn())
        m_profile.CheckBloc(true);
    else
        m_profile.Event(Message::LayoutRequest, {KELWindow::Login, m_profile.PlayerName()});
}

void HangarEntry::SetSide(int side)
{
    // A side already held, such as one just picked, wins over the one given here.
    if (m_side == noSide)
        m_side = side;
}

void HangarEntry::PickSide(int side)
{
    // Kept before the server answers, so the next Open gets past the check of the side.
    m_side = side;
    m_profile.Event(
        Message::DataRequest, {DataType::Server, DataKey::PickParty, OrderedMap<std::string, int>{{"blocId", side}}});
}

void HangarEntry::SidePicked()
{
    if (HasFirstBattleBehind())
        m_mainData->BeforeHangarEnter();
    else
        m_profile.Event(Message::LoadMapRequest, {MapType::Tutorial});
}

/// A browser build has no battle tutorial.
bool HangarEntry::HasFirstBattleBehind() const
{
    return m_profile.BattleTutorialCompleted() || m_socialSettings->IsWebPlatform();
}

bool HangarEntry::Open()
{
    constexpr int onlySide = 0;
    // The player isn't asked: side 0 is picked for him, and this call returns false. The order
    // matters too, as the tutorial comes before the license.
    if (m_side == noSide)
        PickSide(onlySide);
    else if (!HasFirstBattleBehind())
        m_profile.Event(Message::LoadMapRequest, {MapType::Tutorial});
    else if (!isLicenseAccepted)
        m_profile.Event(Message::LayoutRequest, {KELWindow::License});
    else
    {
        m_profile.Event(Message::LayoutRequest, {VNPage::Hangar});
        // CheckBloc shows the hangar's prompts only on true.
        return true;
    }
    return false;
}
}
