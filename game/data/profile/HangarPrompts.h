#pragma once

#include "engine/base/objects/Injected.h"
#include "engine/base/text/Json.h"

namespace engine
{
class SceneObject;
}

namespace KV
{
class IBank;
class ILogger;
class IMailBox;
class IMainData;
class IProfile;
class ISceneManager;

/// The windows that greet the player in the hangar: tutorial, daily bonus, awards, offers and news.
class HangarPrompts
{
public:
    /// Messages go out through the profile.
    explicit HangarPrompts(IProfile& profile) : m_profile(profile) {}

    void ShowAll();
    void CheckTutorial(bool hasLostBattle);
    void CheckDaily();
    void CheckRankUps();
    /// Shows what has come since the hangar's prompts: a new rank, such as by a video's reward or a late battle report,
    /// and the prizes of a week that has ended meanwhile.
    void ShowLateNews();
    void LeaveHangar();
    void ShowNews();

    /// Creates the hangar's tutorial for a player who has not finished it.
    void PrepareTutorial(engine::SceneObject& parent);

    // News of the last loaded profile, cleared once they are shown
    engine::Json weeklyAwards;
    engine::Json clanNotification;
    bool hasClanNews = false;   // which the player hasn't been shown

private:
    bool IsLastTutorialVehicleExamined() const;
    bool HasHeardOfLives() const;
    void CheckOffers();
    void ShowRankUps(int fromLevel);
    void ShowWeeklyAwards();
    void ShowClanNotices();

    IProfile& m_profile;
    int m_greetedLevel = 0;   // whose rank has been shown; 0 until the hangar's prompts have come
    std::set<std::string> m_shownNotices;   // of the clan, since the player came to the hangar
    engine::Ref<engine::SceneObject> m_hangarTutorial;

    engine::Injected<IBank> m_bank;
    engine::Injected<IMailBox> m_mailBox;
    engine::Injected<IMainData> m_mainData;
    engine::Injected<ISceneManager> m_sceneManager;
    engine::Injected<ILogger> m_logger{"gameData"};
};
}
