#pragma once

#include "engine/scene/Routine.h"
#include "game/core/values/Settings.h"

namespace KV
{
class BotController;
class IUnitBehaviour;

/// A bot that the tutorial sends into the battle: the player's ally, or the enemy whom he learns to fight.
class TutorialBot final : public engine::Object
{
public:
    /// The first bot joins the player's team, every later one the other. None if no bot can be created.
    static engine::Ref<TutorialBot> Create();
    explicit TutorialBot(engine::Ref<BotController> player) : m_player(player) {}

    /// Waits for its vehicle, and multiplies the vehicle's settings by the ratios. A frozen one can neither drive nor
    /// aim until the player's next hit.
    engine::Routine Join(Settings ratios, bool isFrozen);
    engine::Ref<IUnitBehaviour> Unit() const { return m_unit; }
    bool IsDestroyed() const;

    /// The player has hit another vehicle, whichever it was.
    void OnPlayerHit();
    int PlayerHits() const { return m_playerHits; }

private:
    void ApplyRatios(const Settings& ratios);
    void Freeze();

    engine::Ref<BotController> m_player;
    engine::Ref<IUnitBehaviour> m_unit;
    Settings m_thawedSettings;   // while it is frozen
    int m_playerHits = 0;
};
}
