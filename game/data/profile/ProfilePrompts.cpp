#include "game/data/profile/Profile.h"

#include "engine/base/Log.h"
#include "engine/resources/Prefs.h"
#include "game/data/vehicles/TournamentAward.h"
#include "game/interfaces/chat/IMailBox.h"
#include "game/interfaces/clans/ClanAction.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/ISceneManager.h"
#include "game/interfaces/data/maps/MapType.h"
#include "game/interfaces/economy/IBank.h"
#include "game/interfaces/progression/IUIDailyAwards.h"
#include "game/interfaces/progression/RateGame.h"
#include "game/interfaces/progression/ratings/RankUp.h"
#include "game/interfaces/social/ISocialSettings.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/ui/VNPage.h"

using namespace engine;

// The prompts that the player gets on entering the hangar
namespace KV
{
/// A browser build has no battle tutorial.
bool Profile::MayEnterHangar() const { return BattleTutorialCompleted() || m_socialSettings->IsWebPlatform(); }

void Profile::CheckBloc(bool loadTutorial)
{
    if (!m_anyKeyPressed)
        return;
    if (m_debug)
        Log::Error("Check Block!", this);
    if (m_blocId == -1)
        return PickSide(0);   // the game has only one side
    if (!MayEnterHangar())
        return Event(Message::LoadMapRequest, {MapType::Tutorial});
    if (!m_licenseAccepted)
        return Event(Message::LayoutRequest, {KELWindow::License});

    Event(Message::LayoutRequest, {VNPage::Hangar});
    CheckTutorial();
    CheckDaily();
    CheckRankUps();
    CheckOffers();
    ShowWeeklyAwards();
    m_mailBox->CheckNotifications();
    // A change of name leads here too, and the player may have answered them by then.
    Event(Message::ClanAction, {ClanAction::CheckNotificationClan, std::exchange(m_record.clanNotification, {})});
}

/// Starts the hangar tutorial, or its final stage once the player can afford the vehicle that it is about.
void Profile::CheckTutorial()
{
    constexpr int silver = 10'000;
    constexpr int experience = 2'000;
    if (!m_hangarTutorialCompleted)
        return Event(Message::TutorialRequest);
    if (VehicleStatus(lastTutorialVehicle) >= Status::Examined || m_balance->Silver() < silver ||
        m_balance->Expa() < experience)
        return;
    Event(Message::FinalStageHangarTutor);
}

void Profile::CheckDaily()
{
    Ref<IUIDailyAwards> rewards = m_mainData->Rewards();
    if (!rewards || rewards->Obtained())
        return;
    if (!m_hangarTutorialCompleted)
        return m_logger->Log("Request for daily 'false' - hangar tutorial was not completed!");
    if (m_sceneManager->InBattle())
        return m_logger->Log("Request for daily 'false' - player in battle!");
    Event(Message::LayoutRequest, {VNPage::DailyBonus, rewards});
    rewards->SetObtained(true);
}

/// Requests one window for each level not yet awarded. Closing a window claims its award from the server.
void Profile::CheckRankUps()
{
    if (!m_hangarTutorialCompleted)
        return;
    for (int level = m_record.lastLevelUpAward; level < m_levelCalculator->Level(); ++level)
    {
        int silver = level * GameData::options->levelUpAwardCoefficientSilver;
        int gold = Cut(std::ceil(GameData::options->levelUpAwardCoefficientGold * float(level)));
        Event(Message::LayoutRequest, {KELWindow::RankUp, New<RankUp>(level + 1, silver, gold)});
    }
}

void Profile::CheckOffers()
{
    if (m_hangarTutorialCompleted)
        m_bank->SendEventuiFullScreenSaleBankOffers(true);
}

/// Shows last week's tournament prizes and clears them, so that they appear only once.
void Profile::ShowWeeklyAwards()
{
    std::vector<Ref<IUITorneioAward>> awards;
    for (auto [key, area] : {std::pair("world", RatingArea::World), std::pair("country", RatingArea::Country),
             std::pair("region", RatingArea::Region)})
    {
        const Json* entry = m_weeklyAwards.Find(key);
        Ref<TournamentAward> award = entry ? New<TournamentAward>(area, *entry) : nullptr;
        if (award && (area != RatingArea::World || award->Award()->Amount() > 0))
            awards.push_back(award);
    }
    m_weeklyAwards = {};
    if (!awards.empty())
        Event(Message::LayoutRequest, {KELWindow::TorneioAward, awards});
}

int Profile::VictoriesToRate() { return Prefs::Int("VictoriesToRate", 3); }

/// Counts a victory, and asks the player to rate the game when there are enough.
void Profile::CheckRate()
{
    if (!m_hangarTutorialCompleted || m_record.isGameRated)
        return;
    int victories = Prefs::Int("VictoriesCount") + 1;
    Prefs::Set("VictoriesCount", victories);
    if (victories >= VictoriesToRate())
    {
        const std::optional<Price>& award = GameData::options->awardForRateGame;
        bool isAwarded = GameData::options->isAwardForRateGameEnabled && award;
        Event(Message::LayoutRequest,
            {KELWindow::RateGame, New<RateGame>(isAwarded ? award->ToCurrencyValue() : nullptr)});
    }
    Prefs::Save();
}
}
