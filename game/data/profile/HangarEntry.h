#pragma once

#include "engine/base/objects/Injected.h"

namespace KV
{
class ILogger;
class IMainData;
class IProfile;
class ISocialSettings;

/// The player's way from the first key press into the hangar: user agreement, login, side and first battle. Each step
/// asks for its window or map, and whoever answers calls the next.
class HangarEntry
{
public:
    /// Messages go out through the profile.
    explicit HangarEntry(IProfile& profile) : m_profile(profile) {}

    void PressKey();
    void AcceptLicense();
    void PickSide(int side);
    void SidePicked();
    /// Opens the hangar, or asks for what the player has to do before. Returns whether it opened.
    bool Open();

    bool IsKeyPressed() const { return m_isKeyPressed; }
    /// Takes the side that the game server knows, unless the player has one.
    void SetSide(int side);

    // What the game server knows of the player
    bool isLicenseAccepted = false;
    bool isNewUser = false;   // has not entered a nickname
    bool isLoginSkipped = false;

private:
    static constexpr int noSide = -1;

    void LogIn();
    bool HasFirstBattleBehind() const;

    IProfile& m_profile;
    bool m_isKeyPressed = false;
    int m_side = noSide;

    engine::Injected<IMainData> m_mainData;
    engine::Injected<ISocialSettings> m_socialSettings;
    engine::Injected<ILogger> m_logger{"gameData"};
};
}
