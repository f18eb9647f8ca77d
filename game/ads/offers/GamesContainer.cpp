/*
 * Turns the offers in GameData::options into GameItem objects for the UI and polls the device for
 * the packages not yet marked as installed. A profile update rebuilds the list and feeds m_queue,
 * which a single Check routine works through until it is empty. A package found on the device
 * leaves the queue through ReportInstalled. Separately, a player's request for one of these games
 * opens its store page.
 */
#include "game/ads/offers/GamesContainer.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Value.h"
#include "game/ads/offers/GameItem.h"
#include "game/core/bus/Message.h"
#include "game/core/values/CurrencyValue.h"
#include "game/interfaces/ads/IUIOurGame.h"
#include "game/interfaces/ads/KorvaneOffersStatus.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/IDevelopmentData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/link/Manager.h"
#include "game/interfaces/data/link/Response.h"
#include "game/interfaces/data/link/Status.h"
#include "game/interfaces/social/PlayerActionRequest.h"
#include "game/interfaces/ui/IUI.h"

using namespace engine;

namespace KV
{
void GamesContainer::StepStart()
{
    m_ui->AddSubscriber(*this);
    m_profile->AddSubscriber(*this);
}

void GamesContainer::StepDestroy()
{
    // The injected references are tested here because either may already be gone at teardown.
    if (m_ui)
        m_ui->RemoveSubscriber(*this);
    if (m_profile)
        m_profile->RemoveSubscriber(*this);
}

std::vector<Ref<IUIOurGame>> GamesContainer::Games() const { return {m_games.begin(), m_games.end()}; }

void GamesContainer::Reaction(Message message, Params& parameters)
{
    if (message == Message::ProfileUpdated)
        ReadOffers();
    else if (message == Message::PlayerActionRequest &&
        PickByValue<PlayerActionRequest>(parameters) == PlayerActionRequest::OurGame)
        Http::Manager::OpenDirectURL(PickByValue<GameItem>(parameters)->LinkOn(m_developmentData->Platform()));
}

void GamesContainer::ReadOffers()
{
    // The list is rebuilt from nothing at each profile update, while m_queue is kept, so checks in
    // progress carry on.
    m_games.clear();
    for (const Korvane::Offers::GameOffer& offer : GameData::options->gamesOffers)
    {
        GameItem& game = *m_games.emplace_back(New<GameItem>());
        game.innerID = offer.id;
        game.name = offer.name;
        game.bundleID = offer.bundleId;
        game.reward = offer.award.ToCurrencyValue();
        // The profile is keyed by bundle id, not by the offer's id. Offers it marks as installed
        // need no further check.
        if (m_profile->KorvaneOffers().Get(offer.bundleId) == KorvaneOffersStatus::Installed)
            game.status = Status::Installed;
        else
            AddToQueue(offer.bundleId);
    }
}

void GamesContainer::AddToQueue(const std::string& bundleID)
{
    // ReadOffers runs again at each profile update, so without this test a package still waiting
    // would be queued twice.
    if (std::ranges::count(m_queue, bundleID) == 0)
    {
        Log::Info("Queued for the install check: " + bundleID);
        m_queue.push_back(bundleID);
    }
    // Check ends once the queue is empty, so a later package has to start it again. The test keeps
    // two routines from working on one queue.
    if (!m_check.IsRunning())
        m_check = RunRoutine(Check());
}

/// One package at a time, in turn.
Routine GamesContainer::Check()
{
    constexpr double afterInstalled = 1, afterMissing = 3;   // s
    Log::Info("The install check starts");
    // A missing package goes to the back, so the loop ends only when none is left to find. With A
    // and B both missing, A is checked, then B 3 s later, then A again after another 3 s.
    while (!m_queue.empty())
    {
        const std::string package = m_queue.front();
        m_queue.pop_front();
        Log::Info("Checking " + package);
        const bool isInstalled = GameData::IsPackageIntalled(package);
        if (isInstalled)
            ReportInstalled(package);
        else
        {
            Log::Info("Not installed: " + package);
            m_queue.push_back(package);
        }
        // The wait comes after a missing package is back in the queue, so AddToQueue sees it there
        // during the pause.
        co_await Seconds(isInstalled ? afterInstalled : afterMissing);
    }
    Log::Info("The install check has ended");
}

void GamesContainer::ReportInstalled(const std::string& package)
{
    Log::Info("Package installed, Send info to server");
    // The package is captured by value, so the callback doesn't depend on the caller's string. A
    // failed report puts it back in the queue for another check and report.
    OfferInstalled(package, [this, package](bool isReported) {
        Log::Info(Format("Install report of {0}: {1}", package, isReported));
        if (!isReported)
            m_queue.push_back(package);
    });
}

void GamesContainer::OfferInstalled(const std::string&, const Result& result) { result(true); }

void GamesContainer::OfferClick(const std::string& game, Result result)
{
    // One handler serves both success and failure and tells them apart by HaveErrors. It holds its
    // own copy of the callback, which may be empty.
    auto finish = [result](Http::Response& response) {
        if (result)
            result(!response.HaveErrors);
    };
    Http::Manager::StartAsyncRequest(
        Http::Manager::Instance().CreateRequest("/korvane/offers/click/" + game), finish, finish);
}
}
