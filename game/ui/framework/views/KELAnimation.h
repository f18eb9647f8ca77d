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
    Spin = 3,   // degrees about x, y, z; 720 makes two turns
    Color = 4,   // r, g, b, a; widgets only
    Size = 5)   // x, y; widgets only

/// The animation set that a view plays for one event. Items for the same property of the same target play in sequence,
/// all others in parallel.
class KELAnimation final : public engine::Object
{
public:
    using Type = KELAnimationType;

    struct Item
    {
        Type type = Type::Alpha;
        std::string target = "Entire";   // a widget's name, or "Entire" for the whole view
        engine::Vec4 newValue;
        engine::Ease ease = engine::Ease::Linear;
        float time = 0;   // seconds, for all loops together
        float delay = 0;
        float indexBasedDelay = 0;   // extra delay for each step of the view's index
        int loops = 1;   // legs, alternately to the value and back
        bool relative = false;   // newValue is added to the current value
        bool random = false;   // the value is drawn between the start value and newValue
        bool rNegative = false;   // with `random`: the sign is random too
        bool randomTime = false;   // the duration is addTime plus a random part of `time`
        float addTime = 0;
        bool useDepth = false;   // Move: z is animated too; Color: the alpha is random too

        // Stored for authoring; playing ignores them.
        bool enabled = true;
        bool bIndexBasedDelay = false;
        bool useAlpha = false;

        int IBDIndex = 0;   // the view's index at the last play
        engine::Vec4 resValue;   // computed at each play: the value after the item
        engine::Vec4 startValue;   // computed at each play; the target of the backward legs

        /// Returns a copy with default useDepth, useAlpha and enabled. An empty newTarget keeps the target.
        Item Clone(const std::string& newTarget) const;
        /// Replaces an empty target, or the view's own name, with "Entire". Always returns true.
        bool CheckErrors(const KELView& view);
        void Fields(engine::FieldList& fields);
        std::string ToString() const;

        // Conversions to and from the four components of a value
        static engine::Vec4 ParseV4(float value) { return {value, 0, 0, 0}; }
        static engine::Vec4 ParseV4(engine::Vec3 v) { return {v.x, v.y, v.z, 0}; }
        static engine::Vec4 ParseV4(engine::Colour c) { return {c.r, c.g, c.b, c.a}; }
        static engine::Vec2 ParseSize(engine::Vec4 v) { return {v.x, v.y}; }
        static engine::Vec3 ParseVector(engine::Vec4 v) { return {v.x, v.y, v.z}; }
        static engine::Vec3 ParseSpin(engine::Vec4 v) { return ParseVector(v); }
        static engine::Vec3 ParseScale(engine::Vec4 v) { return {v.x, v.y, 1}; }
        static engine::Colour ParseColor(engine::Vec4 v) { return {v.x, v.y, v.z, v.w}; }
    };

    KELAnimation() = default;
    KELAnimation(KELView& view, KELAnimationEvent event);

    KELAnimationEvent Event() const { return m_evnt; }
    std::string Owner() const;   // the name of the view's object, or "null"
    std::vector<Item>& Items() { return *m_items; }
    KELAnimation& Add(const Item& item);
    std::vector<Item>& Remove(const Item& item);   // takes an element of Items()
    bool IsEnabled() const { return m_enabled; }   // a disabled set completes at once
    bool IsCyclic() const { return m_cyclic; }
    bool DisablesOnComplete() const { return m_disableOnComplete; }
    bool KillsOnComplete() const { return m_killOnComplete; }
    void SetDelay(float delay) { m_delay = delay; }   // a pause before all items

    /// Called once by the view that owns the set.
    void SetView(const engine::Ref<KELView>& view) { m_view = view; }
    /// Plays with times multiplied by timeScale. At the end it calls the view's AnimationSetCallBack, possibly before
    /// returning.
    void Play(float timeScale, int index);
    bool IsPlaying() const { return m_isPlaying; }
    float MaxDuration() const { return m_maxDuration; }   // of the last play's longest sequence; -1 before the first
    void Pause();   // completes it at once
    void ClearSequences();   // stops it without notifying the view
    void Clear();   // stops it and removes its items

    float TotalTime() const;   // the nominal duration of the longest sequence
    /// Returns a copy for another view. Items whose widget that view lacks animate the whole view.
    /// A given oldSet supplies `cyclic` and `delay`.
    KELAnimation Clone(KELView& view, const KELAnimation* oldSet = nullptr) const;
    /// Takes over the other set's view and settings, and shares its list of items.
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
    void CalculateValues(int index);
    void CreateSequences(int index);
    void AddLegs(const Item& item, IKELTweenable& target, const engine::Sequence& track, float factor) const;
    engine::Ref<IKELTweenable> CalcTarget(const Item& item) const;
    engine::Sequence TrackOf(const std::string& target, Type type);

    KELAnimationEvent m_evnt = KELAnimationEvent::Open;
    engine::Ref<KELView> m_view;
    std::shared_ptr<std::vector<Item>> m_items = std::make_shared<std::vector<Item>>();
    std::vector<Track> m_sequences;
    bool m_enabled = true;
    bool m_cyclic = false;
    bool m_disableOnComplete = true;
    bool m_killOnComplete = true;
    float m_childrenAnimationInterval = 0;   // stored only
    float m_delay = 0;
    float m_maxDuration = -1;
    bool m_isPlaying = false;
};
}
