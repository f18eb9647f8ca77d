#pragma once

#include "engine/scene/Tween.h"
#include "game/interfaces/ui/KELAnimationEvent.h"

namespace engine
{
class FieldList;
}

namespace KV
{
class IKELTweenable;
class KELView;

/// Which property an animation changes, and what the value's components are.
ENGINE_ENUM(KELAnimationType,
    Alpha = 0,   // x
    Scale = 1,   // x, y
    Move = 2,   // anchored position: x, y, and z with useDepth
    Spin = 3,   // degrees about x, y, z; 720 are two turns
    Color = 4,   // of a widget only
    Size = 5)   // of a widget only: x, y

/// The animation set that a view plays for one event. Items for the same property of the same target play in sequence,
/// all others in parallel.
class KELAnimation final : public engine::Object
{
public:
    using Type = KELAnimationType;

    struct Item
    {
        Type type = Type::Alpha;
        std::string target = "Entire";   // a widget, or the whole view
        engine::Vec4 newValue;
        engine::Ease ease = engine::Ease::Linear;
        float time = 0;   // seconds, for all loops together
        float delay = 0;
        float indexBasedDelay = 0;   // more delay for each place of the view in its list
        int loops = 1;   // there, back, there …
        bool relative = false;   // newValue is added
        bool random = false;   // anything between the start and newValue
        bool rNegative = false;   // and either sign
        bool randomTime = false;   // addTime and up to `time`
        float addTime = 0;
        bool useDepth = false;   // of a move; of a colour: its alpha is random too

        engine::Vec4 startValue;   // found at each play; loops go back to it

        void Fields(engine::FieldList& fields);
        std::string ToString() const;
    };

    KELAnimation() = default;
    explicit KELAnimation(KELAnimationEvent event) : m_evnt(event) {}

    KELAnimationEvent Event() const { return m_evnt; }
    std::vector<Item>& Items() { return m_items; }
    bool IsEnabled() const { return m_enabled; }   // one that isn't ends at once
    bool IsCyclic() const { return m_cyclic; }
    bool DisablesOnComplete() const { return m_disableOnComplete; }
    bool KillsOnComplete() const { return m_killOnComplete; }
    void SetDelay(float delay) { m_delay = delay; }   // before all items

    /// The view tells each of its sets whose it is, once.
    void SetView(const engine::Ref<KELView>& view) { m_view = view; }
    /// Plays with times multiplied by timeScale. At the end it calls the view's AnimationSetCallBack, possibly before
    /// returning.
    void Play(float timeScale, int index);
    bool IsPlaying() const { return m_isPlaying; }
    void Pause();   // jumps to the end
    void ClearSequences();   // stops where it stands; the view hears nothing
    void Clear();   // and forgets its items

    float TotalTime() const;   // of the longest row of items, as they are written
    /// Returns a copy for another view. Items whose widget that view lacks animate the whole view.
    KELAnimation Clone(KELView& view) const;
    void Set(const KELAnimation& from);

    static constexpr const char* KeyField = "evnt";   // files: "sets": { "Open": { "items": [ … ] } }
    void Fields(engine::FieldList& fields);

private:
    struct Track
    {
        std::string target;
        Type type;
        engine::Sequence sequence;
    };

    void CallBack();
    void CalculateValues();
    void CreateSequences(int index);
    void AddLegs(const Item& item, IKELTweenable& target, const engine::Sequence& track, float factor) const;
    engine::Ref<IKELTweenable> CalcTarget(const Item& item) const;
    engine::Sequence TrackOf(const std::string& target, Type type);

    KELAnimationEvent m_evnt = KELAnimationEvent::Open;
    engine::Ref<KELView> m_view;
    std::vector<Item> m_items;
    std::vector<Track> m_sequences;
    bool m_enabled = true;
    bool m_cyclic = false;
    bool m_disableOnComplete = true;
    bool m_killOnComplete = true;
    float m_delay = 0;
    bool m_isPlaying = false;
};
}
