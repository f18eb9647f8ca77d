/*
 * Emits particles and turns them into billboards without moving them step by step. Emit stores
 * each particle's starting values and time of birth, StepFrame advances the emitter's clock and
 * emits what is due, and AddSprites computes the current position from the age alone. The public
 * controls pass through EachBelow to the matching method of each emitter it finds. After emission
 * ends, StepFrame keeps the clock running until the list of particles is empty.
 */
#include "engine/render/Particles.h"

#include "engine/base/objects/Creatable.h"
#include "engine/meshes/Noise.h"
#include "engine/render/Live.h"
#include "engine/render/Quality.h"
#include "engine/resources/Fields.h"
#include "engine/scene/World.h"

namespace engine
{
ENGINE_CLASS(Particles)

namespace
{
constexpr float gravity = 9.81f;
constexpr size_t most = 2000;   // particles per emitter, whatever its file asks for

struct Flight
{
    Vec3 travel, speed;
};

/// The exact solution for a constant acceleration and a drag that is proportional to the speed.
Flight Fly(Vec3 start, Vec3 fall, float drag, float time)
{
    constexpr float leastDrag = 0.01f;
    // The formula below divides by the drag, so a drag near 0 uses the plain parabola instead.
    if (std::abs(drag) < leastDrag)
        return {start * time + fall * (time * time / 2), start + fall * time};
    // The speed approaches the value at which drag cancels the fall. From rest, with a fall of 10
    // and a drag of 2, that is 5; after one second 0.135 of the difference is left and the speed
    // is 4.32.
    const Vec3 terminal = fall / drag;
    const float kept = std::exp(-drag * time);
    return {terminal * time + (start - terminal) * ((1 - kept) / drag), terminal + (start - terminal) * kept};
}
}

void ReadField(const FieldSource& from, Range& to)
{
    // A single number fills both ends, so 3 is read as the range from 3 to 3. WriteField always
    // writes the pair.
    const bool isPair = from.json.IsList() && from.json.Count() == 2;
    if (!isPair && !from.json.IsNumber())
        return from.Refuse("one number or two are expected");
    ReadField(isPair ? from.Part(from.json.Items()[0], "[]") : from, to.From);
    ReadField(isPair ? from.Part(from.json.Items()[1], "[]") : from, to.To);
}

Json WriteField(Range value) { return Json::List({Json(value.From), Json(value.To)}); }

void Particles::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("rate", m_rate)("burst", m_burst)("life", m_life)("speed", m_speed)("size", m_size)("color", m_colours);
    fields("gravity", m_gravity)("drag", m_drag)("spread", m_spread)("radius", m_radius)("duration", m_duration);
    fields("loop", m_loops)("attached", m_isAttached)("plays", m_plays)("look", m_look)("light", m_isLight);
}

void Particles::StepActivate()
{
    Live<Particles>().Add(*this);
    // AddSprites subtracts one from the number of colours and indexes the list, so it must never
    // be empty.
    if (m_colours.empty())
        m_colours = {Colour::White};
    if (m_plays)
        RestartThis();
}

void Particles::StepDeactivate()
{
    Live<Particles>().Remove(*this);
    StopThis();
    ClearThis();
}

void Particles::EachBelow(void (Particles::*action)())
{
    for (const Ref<Particles>& part : Here().AllBelow<Particles>(Inactive::Skip))
        (*part.*action)();
}

void Particles::Play() { EachBelow(&Particles::PlayThis); }
void Particles::Restart() { EachBelow(&Particles::RestartThis); }
void Particles::Stop() { EachBelow(&Particles::StopThis); }
void Particles::Clear() { EachBelow(&Particles::ClearThis); }

bool Particles::IsPlaying() const
{
    // An emitter that has stopped still counts as playing while particles are left in its list.
    return std::ranges::any_of(Here().AllBelow<Particles>(Inactive::Skip),
        [](const Ref<Particles>& part) { return part->m_isEmitting || !part->m_particles.empty(); });
}

void Particles::PlayThis()
{
    // An emitter that is already running keeps its time and doesn't repeat its burst, unlike with
    // Restart.
    if (!m_isEmitting)
        RestartThis();
}

void Particles::RestartThis()
{
    m_isEmitting = true;
    m_time = m_owed = 0;
    Emit(m_burst, 0);
}

void Particles::ClearThis() { m_particles.clear(); }

void Particles::Emit(int count, float step)
{
    if (count == 0)
        return;
    // Dead particles are swept out only when the list would otherwise have to grow or pass the
    // limit, which saves a pass on most calls. Until then AddSprites skips them.
    if (m_particles.size() + count > std::min(m_particles.capacity(), most))
        std::erase_if(m_particles, [&](const Particle& particle) { return m_clock >= particle.birth + particle.life; });

    SceneObject& here = Here();
    // What doesn't fit under the limit is dropped, not owed to a later frame.
    for (int i = 0; i < count && m_particles.size() < most; ++i)
    {
        // The running count gives each particle its own number. Each property below draws with a
        // different index, so that, say, speed and life don't depend on each other.
        uint32_t number = Mix(Serial(), ++m_count);
        auto chance = [&](int of) { return Chance(number, of); };
        const float turn = chance(0) * 2 * pi;
        // The square root keeps directions from crowding around the middle of the cone: a chance
        // of 0.25 already tilts by half the spread.
        const float tilt = m_spread / toDegrees * std::sqrt(chance(1));
        const Vec3 way{std::sin(tilt) * std::sin(turn), -std::sin(tilt) * std::cos(turn), std::cos(tilt)};
        Particle particle;
        particle.speed = way * m_speed.At(chance(2));
        particle.place = Vec3{chance(3) * 2 - 1, chance(4) * 2 - 1, chance(5) * 2 - 1} * m_radius;
        particle.life = std::max(m_life.At(chance(6)), 0.01f);
        particle.chance = chance(7);
        // With a step of 0.02 seconds and a chance of 0.5, the particle is born 0.01 seconds ago
        // and has already flown that far when drawn. Bursts pass a step of 0 and start together.
        particle.birth = m_clock - step * chance(8);   // not all at the same moment of a frame
        m_lastDeath = std::max(m_lastDeath, particle.birth + particle.life);
        // Detached particles are fixed in world space at birth, so the emitter can move on without
        // dragging them along. Attached ones stay in local space until AddSprites converts them.
        if (!m_isAttached)
        {
            particle.speed = here.DirectionToWorld(particle.speed);
            particle.place = here.ToWorld(particle.place);
        }
        m_particles.push_back(particle);
    }
}

void Particles::StepFrame()
{
    if (!m_isEmitting && m_particles.empty())
        return;
    float step = Time().FrameTime();
    m_clock += step;
    // Past the latest death no particle can be alive, so the whole list goes without checking each
    // one.
    if (m_clock >= m_lastDeath)
        m_particles.clear();

    if (!m_isEmitting)
        return;
    m_time += step;
    m_owed += m_rate * Quality::Current().particles * step;
    // The fraction is carried over, so low rates work at high frame rates: 1.6 due emits 1 and
    // leaves 0.6, and the next 1.6 makes 2.2 and emits 2.
    int due = Cut(m_owed);
    m_owed -= float(due);
    Emit(due, step);
    if (m_time >= m_duration)
    {
        // A looping emitter starts a new round with another burst; any other stops emitting here,
        // while its particles fly on.
        m_isEmitting = m_loops;
        m_time = 0;
        if (m_loops)
            Emit(m_burst, 0);
    }
}

void Particles::AddSprites(BillboardList& sprites) const
{
    SceneObject& here = Here();
    float scale = here.WorldScale().x;
    Vec3 fall{0, -gravity * m_gravity, 0};
    // Attached particles fly in local space, so gravity is turned into it to keep pulling down in
    // the world when the emitter is tilted.
    if (m_isAttached)
        fall = here.DirectionToLocal(fall);
    for (const Particle& particle : m_particles)
    {
        const float age = float(m_clock - particle.birth);
        if (age >= particle.life)
            continue;
        const auto [travel, speed] = Fly(particle.speed, fall, m_drag, age);
        const Vec3 position = particle.place + travel;
        float share = age / particle.life;
        // The colours are spread evenly over the life. With three of them and a share of 0.75 the
        // place is 1.5, halfway between the second and the third; the clamps keep both indices
        // within the list.
        float place = share * float(m_colours.size() - 1);
        size_t first = std::min(size_t(place), m_colours.size() - 1);
        size_t next = std::min(first + 1, m_colours.size() - 1);

        Billboard sprite;
        sprite.From = sprite.To = m_isAttached ? here.ToWorld(position) : position;
        if (m_look == BillboardLook::Spark)   // stretched along its velocity
            sprite.To += (m_isAttached ? here.DirectionToWorld(speed) : speed) * 0.03f;
        // The particle's fixed chance varies its size around the set one: 0.5 leaves it unchanged,
        // 0 makes it a fifth smaller.
        sprite.Size = m_size.At(share) * (0.8f + 0.4f * particle.chance) * scale;
        sprite.Turn = particle.chance * 360 + share * 40;
        sprite.Tint = Lerp(m_colours[first], m_colours[next], place - float(first));
        sprite.Look = m_look;
        sprite.IsLight = m_isLight;
        sprites.push_back(sprite);
    }
}
}
