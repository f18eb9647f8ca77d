#pragma once

#include "engine/render/Billboard.h"
#include "engine/scene/Component.h"

namespace engine
{
class FieldSource;
class Json;

/// Two numbers; a file may write one for both.
struct Range
{
    float From = 1, To = 1;

    float At(float share) const { return Lerp(From, To, share); }
};
void ReadField(const FieldSource& from, Range& to);
Json WriteField(Range value);

/// A particle emitter that sends sprites along the object's forward direction. Play, Stop and the like also act on the
/// emitters below it.
class Particles final : public Component
{
public:
    void Fields(FieldList& fields) override;
    void StepActivate() override;
    void StepFrame() override;
    void StepDeactivate() override;

    void Play();   // no effect while playing
    void Restart();   // from the beginning
    void Stop();   // ends the emission; living particles fade
    void Clear();   // also removes the living particles
    /// Whether it is emitting or has living particles.
    bool IsPlaying() const;

    float Duration() const { return m_duration; }   // of the emission, in seconds
    bool Loops() const { return m_loops; }
    Colour StartColour() const { return m_colours[0]; }
    void SetStartColour(Colour colour) { m_colours[0] = colour; }

    void AddSprites(BillboardList& sprites) const;

private:
    /// A particle's initial state. Its position is computed analytically when it is drawn.
    struct Particle
    {
        Vec3 place, speed;   // at its birth; in the world, or in the object when attached
        double birth = 0;   // on m_clock
        float life = 1;
        float chance = 0;   // its random value for all variation, 0 to 1
    };

    void Emit(int count, float step);
    void EachBelow(void (Particles::*action)());
    void PlayThis();
    void RestartThis();
    void StopThis() { m_isEmitting = false; }
    void ClearThis();

    std::vector<Particle> m_particles;   // some may be dead
    double m_clock = 0;   // seconds that the particles have been simulated for
    double m_lastDeath = 0;
    bool m_isEmitting = false;
    float m_time = 0;   // since the cycle began
    float m_owed = 0;   // the fractional particle carried over to the next frame
    uint32_t m_count = 0;

    // Serialised fields
    float m_rate = 0;   // particles a second
    int m_burst = 0;   // particles emitted at the start of each cycle
    Range m_life;   // seconds, each particle its own
    Range m_speed;   // metres a second, each its own
    Range m_size;   // metres, at the start and at the end
    std::vector<Colour> m_colours{Colour::White, {1, 1, 1, 0}};
    float m_gravity = 0;   // as a share of the real one; below 0 they rise
    float m_drag = 0;   // share of the speed that is lost in a second
    float m_spread = 0;   // degrees to each side
    float m_radius = 0;   // of the emission sphere
    float m_duration = 1;
    bool m_loops = false;
    bool m_isAttached = false;
    bool m_plays = true;   // as soon as the object is active
    BillboardLook m_look = BillboardLook::Puff;
    bool m_isLight = false;
};
}
