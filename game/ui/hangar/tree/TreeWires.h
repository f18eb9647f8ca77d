#pragma once

#include "engine/base/maths/Math.h"
#include "engine/resources/Fields.h"
#include "engine/scene/Tween.h"
#include "game/interfaces/ui/KELAnimationEvent.h"

namespace engine
{
class Image;
class SceneObject;
class Sprite;
class Template;
}

namespace KV
{
class ItemTankTree;
class KELController;
class VNController;

/// The wires of the research tree. Each grows from a vehicle's card to that of a vehicle which it unlocks.
class TreeWires
{
public:
    using Cards = std::vector<engine::Ref<ItemTankTree>>;

    /// Joins the cards. Those before `firstNew` are joined with each other already.
    void Join(const Cards& cards, size_t firstNew, engine::Vec2 cardSize, bool isFirstTree);
    /// Fades them out to make room for others.
    void Retire();
    void OnAnimationCompleted(const KELController& controller, KELAnimationEvent event);
    /// Those that lead from the card.
    void ShowState(const ItemTankTree& card, bool isLocked) const;

    void Fields(engine::FieldList& fields);

private:
    void Build(ItemTankTree& source, const ItemTankTree& target, engine::Vec2 cardSize, bool isFirstTree);
    engine::Image& AddPiece(bool isArrow, engine::SceneObject& parent, ItemTankTree& source, bool isLocked);

    int m_gap = 8;   // between a wire's end and its card
    float m_levelTime = 0.5f;   // s for each level that a wire spans
    float m_delay = 0.6f;
    engine::Colour m_lockedColour{24 / 255.f, 116 / 255.f, 119 / 255.f, 1};
    engine::Ref<engine::Sprite> m_lockedLine, m_lockedArrow;
    engine::Ref<engine::Template> m_line, m_arrow;
    engine::Ref<VNController> m_parent;

    std::vector<engine::Ref<engine::SceneObject>> m_pieces, m_fading;
    std::vector<engine::Tween> m_growth;
};
}
