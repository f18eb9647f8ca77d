#pragma once

#include "engine/base/objects/Injected.h"
#include "engine/scene/Routine.h"
#include "game/core/bus/SenderBase.h"
#include "game/interfaces/ads/IGamesContainer.h"

namespace KV
{
class GameItem;
class IDevelopmentData;
class IProfile;
class IUI;
class IUIOurGame;

/// The maker's other games that the server offers a reward for. It keeps checking whether one has been installed.
class GamesContainer final : public NodeSenderBase, public virtual IGamesContainer
{
public:
    using Result = std::function<void(bool)>;

    std::vector<engine::Ref<IUIOurGame>> Games() const override;
    /// Tells the game server that the player has looked at an offer.
    void OfferClick(const std::string& game, Result result = {});
    /// The server takes no report of an installation, so this succeeds at once.
    void OfferInstalled(const std::string& game, const Result& result);

    void Reaction(Message message, engine::Params& parameters) override;
    void StepStart() override;
    void StepDestroy() override;

private:
    void ReadOffers();
    void ReportInstalled(const std::string& package);
    void AddToQueue(const std::string& bundleID);
    engine::Routine Check();

    std::vector<engine::Ref<GameItem>> m_games;
    std::deque<std::string> m_queue;   // packages that are not installed
    engine::Run m_check;

    engine::Injected<IProfile> m_profile;
    engine::Injected<IUI> m_ui;
    engine::Injected<IDevelopmentData> m_developmentData;
};
}
