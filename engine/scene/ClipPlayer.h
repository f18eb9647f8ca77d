#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/MotionClip.h"

#include <map>

namespace engine
{
/// A rule that selects a clip. One without `When` is the default, which also plays when the object is activated.
struct ClipChoice
{
    std::string When;   // a trigger, or a value
    std::optional<float> Above, Below;   // thresholds for a value; with neither, it must exceed 0.5
    std::string Play;
    float Blend = 0;   // seconds

    void Fields(FieldList& fields);
};

/// Plays animation clips on its object's children, in game time. A clip ends when the object is deactivated.
class ClipPlayer final : public Component
{
public:
    void Fields(FieldList& fields) override;
    void StepActivate() override;
    void StepDeactivate() override;

    /// From the beginning.
    void Play(const std::string& name);
    /// The first clip.
    void Play();
    /// Cross-fades to the clip.
    void BlendTo(const std::string& name, float seconds);
    bool IsPlaying(const std::string& name) const;
    float Length(const std::string& name) const;   // seconds; 0 without such a clip

    std::vector<std::string> ClipNames() const;

    // These set the parameters of the ClipChoices. The first choice that matches plays.
    void Trigger(const std::string& name);
    void SetFloat(const std::string& name, float value);
    void SetBool(const std::string& name, bool value) { SetFloat(name, value ? 1 : 0); }

    /// For the frame loop
    static void PlayAll(float seconds);

private:
    const MotionClip* Find(const std::string& name) const;
    void Start(const MotionClip& clip, float blend);
    void PlayOn(float seconds);
    bool CallEvents(float until);
    void End();
    bool Fits(const ClipChoice& choice) const;
    void Choose();

    std::vector<MotionClip> m_clips;
    std::vector<ClipChoice> m_choices;
    std::map<std::string, float> m_values;

    const MotionClip* m_playing = nullptr;
    const ClipChoice* m_choice = nullptr;   // by values
    int m_starts = 0;
    float m_time = 0;
    float m_blend = 0;   // seconds that are left of it
    size_t m_nextEvent = 0;
};
}
