#include "game/data/profile/HangarPrompts.h"

#include "engine/scene/inject/Services.h"
#include "game/core/bus/Message.h"
#include "game/core/json/Extract.h"
#include "game/core/log/ILogger.h"
#include "game/core/values/Currency.h"
#include "game/core/values/ILevelCalculator.h"
#include "game/data/vehicles/TournamentAward.h"
#include "game/interfaces/chat/IMailBox.h"
#include "game/interfaces/clans/ClanAction.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/ISceneManager.h"
#include "game/interfaces/data/link/Status.h"
#include "game/interfaces/data/modules/VehicleUpgrades.h"
#include "game/interfaces/economy/IBank.h"
#include "game/interfaces/progression/IUIDailyAwards.h"
#include "game/interfaces/progression/ratings/RankUp.h"
#include "game/interfaces/progression/tutorial/IHangarTutor.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/ui/VNPage.h"

using namespace engine;

namespace KV
{
void HangarPrompts::ShowAll()
{
    CheckTutorial(false);
    CheckDaily();
    CheckRankUps();
    CheckOffers();
    ShowNews();
}

bool HangarPrompts::IsLastTutorialVehicleExamined() const
{
    constexpr int lastTutorialVehicle = 6;
    const Ref<VehicleUpgrades>* upgrades = m_profile.VehiclesUpgrades().Find(lastTutorialVehicle);
    return upgrades && (*upgrades)->Status() >= Status::Examined;
}

void HangarPrompts::PrepareTutorial(SceneObject& parent)
{
    const bool isNeeded =
        !m_profile.HangarTutorialCompleted() || !IsLastTutorialVehicleExamined() || !HasHeardOfLives();
    if (isNeeded && !m_hangarTutorial)
        m_hangarTutorial = Services::Project().Create("System/HangarTutorial", {.parent = parent});
}

bool HangarPrompts::HasHeardOfLives() const
{
    return std::ranges::count(m_profile.AccomplishedTutorials(), IHangarTutor::lives) > 0;
}

/// Starts the hangar tutorial, or its final stage once the player can afford the vehicle that it is about. Whoever has
/// lost a battle with a single car is told once that each car is a life.
void HangarPrompts::CheckTutorial(bool hasLostBattle)
{
    constexpr int silver = 10'000;
    constexpr int experience = 2'000;
    const bool mustHearOfLives = hasLostBattle && m_mainData->MyUnits().size() == 1 && !HasHeardOfLives();
    if (!m_profile.HangarTutorialCompleted() || mustHearOfLives)
        return m_profile.Event(Message::TutorialRequest);
    Currency& balance = m_profile.Balance();
    if (IsLastTutorialVehicleExamined() || balance.Silver() < silver || balance.Expa() < experience)
        return;
    m_profile.Event(Message::FinalStageHangarTutor);
}

void HangarPrompts::CheckDaily()
{
    Ref<IUIDailyAwards> rewards = m_mainData->Rewards();
    if (!rewards || rewards->Obtained())
        return;
    if (!m_profile.HangarTutorialCompleted())
        return m_logger->Log("Request for daily 'false' - hangar tutorial was not completed!");
    if (m_sceneManager->InBattle())
        return m_logger->Log("Request for daily 'false' - player in battle!");
    m_profile.Event(Message::LayoutRequest, {VNPage::DailyBonus, rewards});
    rewards->SetObtained(true);
}

void HangarPrompts::CheckRankUps() { ShowRankUps(m_profile.LastLevelUpAward()); }

void HangarPrompts::ShowLateNews()
{
    if (m_greetedLevel == 0)
        return;
    ShowRankUps(std::max(m_greetedLevel, m_profile.LastLevelUpAward()));
    ShowWeeklyAwards();
}

void HangarPrompts::LeaveHangar()
{
    m_greetedLevel = 0;
    m_shownNotices.clear();
}

/// Requests one window for each level not yet awarded. Closing a window claims its award from the server.
void HangarPrompts::ShowRankUps(int fromLevel)
{
    if (!m_profile.HangarTutorialCompleted())
        return;
    m_greetedLevel = m_profile.LevelCalculator().Level();
    for (int level = fromLevel; level < m_greetedLevel; ++level)
    {
        int silver = level * GameData::options->levelUpAwardCoefficientSilver;
        int gold = Cut(std::ceil(GameData::options->levelUpAwardCoefficientGold * float(level)));
        m_profile.Event(Message::LayoutRequest, {KELWindow::RankUp, New<RankUp>(level + 1, silver, gold)});
    }
}

void HangarPrompts::CheckOffers()
{
    if (m_profile.HangarTutorialCompleted())
        m_bank->SendEventuiFullScreenSaleBankOffers(true);
}

/// Shows the server's notifications, prizes and clan notices once: the player answers them at the server.
void HangarPrompts::ShowNews()
{
    m_mailBox->CheckNotifications();
    ShowWeeklyAwards();
    ShowClanNotices();
    hasClanNews = false;
}

/// The profile carries each until the player has answered it. One that he has put off waits for his next stay.
void HangarPrompts::ShowClanNotices()
{
    Json notices = std::exchange(clanNotification, {});
    std::erase_if(
        notices.Items(), [this](const Json& notice) { return !m_shownNotices.insert(notice["id"].Text()).second; });
    m_profile.Event(Message::ClanAction, {ClanAction::CheckNotificationClan, std::move(notices)});
}

/// Shows last week's tournament prizes and clears them, so that they appear only once.
void HangarPrompts::ShowWeeklyAwards()
{
    std::vector<Ref<IUITorneioAward>> awards;
    for (auto [key, area] : {std::pair("world", RatingArea::World), std::pair("country", RatingArea::Country),
             std::pair("region", RatingArea::Region)})
    {
        const Json* entry = weeklyAwards.Find(key);
        Ref<TournamentAward> award = entry ? New<TournamentAward>(area, *entry) : nullptr;
        if (award && (area != RatingArea::World || award->Award()->Amount() > 0))
            awards.push_back(award);
    }
    weeklyAwards = {};
    if (!awards.empty())
        m_profile.Event(Message::LayoutRequest, {KELWindow::TorneioAward, awards});
}
}
