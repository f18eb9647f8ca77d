/*
 * Plays one clip at a time per player and picks it by rules. Clips begin in Start, which enters
 * the player in the shared list `playing`; PlayAll advances the listed players, and PlayOn moves
 * the time, applies the pose and calls the events that are due. m_playing and m_choice point into
 * m_clips and m_choices, so those vectors must not change while the pointers are set.
 */
#include "engine/scene/ClipPlayer.h"

#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/scene/World.h"
#include "engine/scene/templates/TreeContext.h"

namespace engine
{
ENGINE_CLASS(ClipPlayer)

namespace
{
Global<std::vector<Ref<ClipPlayer>>> playing;
}

void ClipChoice::Fields(FieldList& fields)
{
    fields("when", When)("above", Above)("below", Below)("play", Play)("blend", Blend);
}

void ClipPlayer::Fields(FieldList& fields)
{
    Component::Fields(fields);
    fields("clips", m_clips)("choices", m_choices);
    if (!fields.IsReading())
        return;
    TreeContext::Of(*fields.Source()).Later([this, place = fields.Source()->Place()] {
        for (MotionClip& clip : m_clips)
            clip.MakeReady(Here(), place);
    });
}

const MotionClip* ClipPlayer::Find(const std::string& name) const
{
    auto found = std::ranges::find(m_clips, name, &MotionClip::Name);
    return found == m_clips.end() ? nullptr : &*found;
}

void ClipPlayer::Play(const std::string& name) { BlendTo(name, 0); }

void ClipPlayer::Play()
{
    if (!m_clips.empty())
        Start(m_clips[0], 0);
}

void ClipPlayer::BlendTo(const std::string& name, float seconds)
{
    if (const MotionClip* clip = Find(name))
        Start(*clip, seconds);
    else
        Log::Error(Here().Name + " has no clip " + name);
}

bool ClipPlayer::IsPlaying(const std::string& name) const { return m_playing && m_playing->Name == name; }

std::vector<std::string> ClipPlayer::ClipNames() const
{
    std::vector<std::string> names;
    for (const MotionClip& clip : m_clips)
        names.push_back(clip.Name);
    return names;
}

float ClipPlayer::Length(const std::string& name) const
{
    const MotionClip* clip = Find(name);
    return clip ? clip->Length : 0;
}

void ClipPlayer::StepActivate() { Choose(); }

void ClipPlayer::StepDeactivate()
{
    m_playing = nullptr;
    // With this cleared, Choose starts the clip afresh on the next activation instead of taking
    // the choice for unchanged.
    m_choice = nullptr;
}

// Playing

void ClipPlayer::Start(const MotionClip& clip, float blend)
{
    if (std::ranges::find(*playing, Ref<ClipPlayer>(*this)) == playing->end())
        playing->push_back(*this);
    m_playing = &clip;
    ++m_starts;
    m_time = 0;
    m_nextEvent = 0;
    m_blend = blend;
    // Without a blend the first pose shows at once, but events at 0 wait for the next PlayAll.
    if (blend <= 0)
        clip.Apply(0, 1);
}

void ClipPlayer::PlayAll(float seconds)
{
    // Goes through a copy, because an event may start another player's clip, and Start would then
    // grow the list during the loop.
    for (const Ref<ClipPlayer>& player : std::vector(*playing))
        if (player && player->IsLive() && player->m_playing)
            World::Guard("a clip failed", &*player, [&] { player->PlayOn(seconds); });
    std::erase_if(*playing, [](const Ref<ClipPlayer>& player) { return !player || !player->m_playing; });
}

void ClipPlayer::PlayOn(float seconds)
{
    constexpr float shortestLoop = 0.001f;   // a shorter one would go round without end
    const MotionClip& clip = *m_playing;
    m_time += seconds;
    // Each completed round first calls its remaining events. With a length of 1, a time of 0.9 and
    // a step of 0.3, the events up to 1 run, then the clip goes on at 0.2.
    for (; clip.Loop && clip.Length > shortestLoop && m_time >= clip.Length; m_time -= clip.Length, m_nextEvent = 0)
        if (!CallEvents(clip.Length))
            return;

    // Of the remaining difference, which makes the blend linear.
    float share = m_blend <= seconds ? 1 : seconds / m_blend;
    // With 0.4 s left, steps of 0.1 give shares of 1/4, 1/3, 1/2 and 1, each a quarter of the
    // original distance.
    m_blend -= seconds;
    clip.Apply(std::min(m_time, clip.Length), share);
    if (CallEvents(m_time) && !clip.Loop && m_time >= clip.Length)
        End();
}

/// Calls the clip's events up to this time. Returns false when one of them started another clip or ended this one.
bool ClipPlayer::CallEvents(float until)
{
    if (!m_playing)
        return false;   // the clip has deactivated its own object
    // The count also reveals a restart of the same clip, which leaves m_playing unchanged.
    int starts = m_starts;
    while (m_nextEvent < m_playing->Events.size() && m_playing->Events[m_nextEvent].At <= until)
    {
        // The index advances before the call, since Start resets it to 0 for a new clip.
        World::Guard("an event of a clip failed", this, m_playing->Calls[m_nextEvent++]);
        if (!m_playing || m_starts != starts)
            return false;
    }
    return true;
}

/// After a triggered clip ends, the clip selected by the values resumes.
void ClipPlayer::End()
{
    const MotionClip* ended = std::exchange(m_playing, nullptr);
    // When the chosen clip itself has ended, it isn't restarted, and PlayAll then drops the player
    // from the list.
    if (m_choice && m_choice->Play != ended->Name)
        BlendTo(m_choice->Play, m_choice->Blend);
}

// Choosing

void ClipPlayer::Trigger(const std::string& name)
{
    // Leaves m_choice as it is, so that End can return to it.
    auto choice = std::ranges::find(m_choices, name, &ClipChoice::When);
    if (choice != m_choices.end())
        BlendTo(choice->Play, choice->Blend);
}

void ClipPlayer::SetFloat(const std::string& name, float value)
{
    m_values[name] = value;
    Choose();
}

bool ClipPlayer::Fits(const ClipChoice& choice) const
{
    if (choice.When.empty())
        return true;
    auto value = m_values.find(choice.When);
    if (value == m_values.end())
        return false;
    // With only Below set there is no lower bound; with neither, SetBool's 1 passes and its 0
    // fails.
    float above = choice.Above || choice.Below ? choice.Above.value_or(-INFINITY) : 0.5f;
    return value->second > above && value->second < choice.Below.value_or(INFINITY);
}

void ClipPlayer::Choose()
{
    auto choice = std::ranges::find_if(m_choices, [this](const ClipChoice& one) { return Fits(one); });
    // An unchanged choice returns early, so that repeated SetFloat calls neither restart its clip
    // nor interrupt a triggered one.
    if (choice == m_choices.end() || &*choice == m_choice)
        return;
    m_choice = &*choice;
    BlendTo(choice->Play, choice->Blend);
}
}
