#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/base/objects/Injected.h"

namespace engine
{
class Json;
}

namespace KV
{
class IProfile;
class ISender;
class IUIRatings;
class IUIRatingsPlaces;
enum class RatingArea : int;
enum class RatingPeriod : int;
enum class RequestScoresType : int;

/// The leaderboards as the game server last answered them, and the player's places on them. It asks for them through
/// the statistics service, and opens their window when the player is waiting for it.
class Leaderboards final : public engine::Object
{
public:
    explicit Leaderboards(ISender& statistics);

    void Request(RequestScoresType reason);
    void OnAnswer(const engine::Json& answer, bool isSuccess);

    engine::Ref<IUIRatings> Board(RatingArea area, RatingPeriod period) const;   // none when the server sent none
    engine::Ref<IUIRatingsPlaces> Places() const { return m_places; }   // none while an answer is on its way

private:
    void Take(const engine::Json& answer);
    engine::Ref<IUIRatingsPlaces> CalculatePlaces() const;

    engine::Ref<ISender> m_statistics;
    engine::OrderedMap<RatingPeriod, std::vector<engine::Ref<IUIRatings>>> m_boards;
    engine::Ref<IUIRatingsPlaces> m_places;
    bool m_isWaitedFor = false;   // the player himself has asked to see them

    engine::Injected<IProfile> m_profile;
};
}
