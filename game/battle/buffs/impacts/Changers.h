#pragma once

#include "engine/scene/Routine.h"
#include "game/battle/buffs/impacts/Impact.h"

namespace KV
{
/// Applies its change once.
class PermanentChanger final : public Impact
{
public:
    explicit PermanentChanger(engine::Ref<Settings> delta);

    std::string ToString() const override;
};

/// Applies its change and restores the target after a time. It runs on the first Component among Begin's parameters.
class TimerChanger final : public Impact
{
public:
    TimerChanger(engine::Ref<Settings> delta, float timer);
    explicit TimerChanger(engine::Ref<Settings> delta);   // for the delta's Duration

    void Begin(const engine::ValueList& parameters) override;
    void SetTarget(engine::Ref<Settings> target) override;
    void Revert() { Replace(*m_baseSettings); }
    std::string ToString() const override;

private:
    engine::Routine Tick(engine::Ref<Impact> keptAlive);

    engine::Ref<Settings> m_baseSettings;
    float m_timer;
};

/// Applies its change several times. It runs on the first Component among Begin's parameters.
class PeriodicChanger final : public Impact
{
public:
    static constexpr int Endless = -1;

    PeriodicChanger(engine::Ref<Settings> delta, float timer, int count);
    explicit PeriodicChanger(engine::Ref<Settings> delta);   // with the delta's Duration and Count

    void Begin(const engine::ValueList& parameters) override;
    std::string ToString() const override;

private:
    engine::Routine Tick(engine::Ref<Impact> keptAlive);

    float m_timer;
    int m_count;
};
}
