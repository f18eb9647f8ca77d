#pragma once

#include "game/interfaces/social/ISocialService.h"
#include "game/interfaces/social/ISocialSettings.h"
#include "game/interfaces/social/SocialPlatform.h"
#include "tests/game/road/SampleWorldTest.h"

/// The whole game with the libraries of social networks replaced by scripted doubles. The options name groups, prices
/// and pictures, and Sandpiper plays on the server.
class SocialRoadTest : public SampleWorldTest
{
protected:
    SocialRoadTest();
    /// Starts the server. Sandpiper has the id 7002 at the network that the game server knows by this field.
    void StartWithFriend(const std::string& network);
    /// From the next start on, the game is a build for Steam.
    void BuildForSteam();
    /// Clicks the text of this key.
    void UseKey(KV::KELWindow window, const std::string& key);
    /// Clicks the button of the social window's line with this title.
    void UseLine(const std::string& title);
    void OpenSocialWindow();
    void FillMailForm(KV::KELWindow window, const std::string& address);
    /// Fills in the open e-mail window, sends its form and closes the box that answers.
    void Register(const std::string& address);
    /// Clicks the button of the own statistics that posts a screenshot.
    void PostFromStatistics();
    void Escape();
    void ReturnFromBrowser();
    bool FriendsBoardShows(const std::string& name);

    static KV::ISocialSettings& Hub();
    static KV::ISocialService& Network() { return Hub().GetSocialService(); }
    /// Returns the texts of these keys.
    static std::vector<std::string> Texts(std::vector<std::string> keys);
    static int MyId();
    static std::string SmallPng();
    int64_t Gold() const { return Me().Profile()["Gold"].Whole(); }
};
