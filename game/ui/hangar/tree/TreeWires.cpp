/*
 * Lays lines and arrows between the cards of the research tree and animates their growth. Join
 * finds the pairs of cards, Build turns the path of a pair into pieces and tweens, and AddPiece
 * creates one piece and also records it in the source card. Retire sets the old pieces aside and
 * fades out the parent they share with the new ones. When that fade is complete, the old pieces
 * are destroyed and the parent fades in again.
 */
#include "game/ui/hangar/tree/TreeWires.h"

#include "engine/scene/SceneObject.h"
#include "engine/scene/inject/Services.h"
#include "engine/scene/templates/Template.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/LayoutRect.h"
#include "engine/widgets/Sprite.h"
#include "game/interfaces/data/IUIUnit.h"
#include "game/interfaces/data/UnitsDB.h"
#include "game/interfaces/data/link/Status.h"
#include "game/interfaces/ui/KELTools.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/hangar/tree/ItemTankTree.h"
#include "game/ui/hangar/tree/WirePath.h"

#include <numbers>

using namespace engine;

namespace KV
{
namespace
{
constexpr KELAnimationEvent fadeOut = KELAnimationEvent::Custom1;
constexpr KELAnimationEvent fadeIn = KELAnimationEvent::Custom2;
}

void TreeWires::Fields(FieldList& fields)
{
    fields("wireOffset", m_gap)("wireAnimationTime", m_levelTime)("wireDelay", m_delay);
    fields("lockedColor", m_lockedColour)("lockedSpriteL", m_lockedLine)("lockedSpriteA", m_lockedArrow);
    fields("wireSimple", m_line)("wireArrow", m_arrow)("wiresParent", m_parent);
}

void TreeWires::Retire()
{
    // The old pieces leave m_pieces, so new wires can be added during the fade without being
    // destroyed at its end. Appending keeps those of an earlier call whose fade isn't complete
    // yet.
    std::ranges::copy(std::exchange(m_pieces, {}), std::back_inserter(m_fading));
    // The tweens write to the pieces, so they have to stop before the pieces are destroyed.
    for (const Tween& tween : std::exchange(m_growth, {}))
        tween.Kill();
    m_parent->View().PlayAnimation(fadeOut);
}

void TreeWires::OnAnimationCompleted(const KELController& controller, KELAnimationEvent event)
{
    // The window passes on the completed animations of its other controllers too.
    if (&controller != &*m_parent || event != fadeOut)
        return;
    // An arrow is a child of its wire's last line and comes after it in the list, so its reference
    // may be empty when its turn comes.
    for (const Ref<SceneObject>& piece : std::exchange(m_fading, {}))
        if (piece)
            Destroy(*piece);
    m_parent->View().PlayAnimation(fadeIn);
}

void TreeWires::ShowState(const ItemTankTree& card, bool isLocked) const
{
    constexpr Colour open{220 / 255.f, 220 / 255.f, 220 / 255.f, 1};
    for (const Ref<Image>& wire : card.wires)
        wire->SetTint(isLocked ? m_lockedColour : open);
}

void TreeWires::Join(const Cards& cards, size_t firstNew, Vec2 cardSize, bool isFirstTree)
{
    // The index of each vehicle's card is needed first, because a target can stand before or after
    // its source in the list.
    std::unordered_map<Ref<UnitsDB::Unit>, size_t> places;
    for (size_t card = 0; card < cards.size(); ++card)
        places[cards[card]->Content()->Unit()] = card;
    // A wire is built if at least one of its ends is new. With firstNew = 4, cards 1 and 5 are
    // joined, since max(1, 5) = 5, but 1 and 3 are skipped. An unlocked vehicle without a card is
    // passed over.
    for (size_t source = 0; source < cards.size(); ++source)
        for (const Ref<UnitsDB::Unit>& unlocked : cards[source]->Content()->UnlockUnits())
            if (auto target = places.find(unlocked);
                target != places.end() && std::max(source, target->second) >= firstNew)
                Build(*cards[source], *cards[target->second], cardSize, isFirstTree);
}

void TreeWires::Build(ItemTankTree& source, const ItemTankTree& target, Vec2 cardSize, bool isFirstTree)
{
    constexpr float delayPerLevel = 0.2f, rebuildLead = 0.7f, arrowMoment = 0.1f;   // s
    auto endOf = [](const ItemTankTree& card) {
        return WirePath::End{card.pos, card.Content()->Level(), card.Content()->TreePos()};
    };
    const WirePath path = WirePath::Between(endOf(source), endOf(target), cardSize, float(m_gap));
    // Without a leg there would be no line below to carry the arrow.
    if (path.legs.empty())
        return;
    const bool isLocked = target.Content()->Status() == Status::Locked;
    // Wires start later the higher their source's level is. With the default delay, level 3 starts
    // after 0.6 + 0.2 * 3 = 1.2 s in the first tree and after 0.5 s in a later one.
    const float start = m_delay + delayPerLevel * float(source.Content()->Level()) - (isFirstTree ? 0 : rebuildLead);
    auto grow = [&](const Tween& tween, float after) {
        m_growth.push_back(tween.Ease(Ease::Linear).Delay(start + after * m_levelTime).Bound(*m_parent));
    };

    float grown = 0;
    Ref<LayoutRect> piece;
    for (const WirePath::Leg& leg : path.legs)
    {
        const Vec2 way = leg.to - leg.from;
        piece = AddPiece(false, m_parent->Here(), source, isLocked).Rect();
        piece->SetAnchoredPosition(leg.from);
        // The line is turned to the direction of its leg, so growth needs only its width. A leg
        // that leads straight up gets 90 degrees.
        piece->Here().SetLocalAngles({0, 0, std::atan2(way.y, way.x) * 180 / std::numbers::pi_v<float>});
        piece->SetSizeAlong(0, 0);
        // The lambdas copy the reference, because the variable piece moves on to the next leg
        // while this tween still runs.
        grow(Tween::To<float>([piece] { return piece->Width(); },
                 [piece](float width) { piece->SetSizeAlong(0, width); }, std::hypot(way.x, way.y),
                 leg.duration * m_levelTime),
            grown);
        grown += leg.duration;
    }
    // After the loop, piece is the line of the last leg. As its child, the arrow shares its turn.
    Ref<Image> arrow = AddPiece(true, piece->Here(), source, isLocked);
    const float fadeTime = path.arrowDuration ? *path.arrowDuration * m_levelTime : arrowMoment;
    grow(Tween::To<float>([arrow] { return arrow->Tint().a; },
             [arrow](float alpha) { arrow->SetTint(KELTools::SetAlpha(arrow->Tint(), alpha)); }, 1, fadeTime),
        path.arrowStart);
}

Image& TreeWires::AddPiece(bool isArrow, SceneObject& parent, ItemTankTree& source, bool isLocked)
{
    Ref<SceneObject> piece = m_parent->Container().Create(isArrow ? m_arrow : m_line, {.parent = parent});
    piece->MoveToIndex(0);
    m_pieces.push_back(piece);
    Ref<Image> image = piece->Get<Image>();
    // An open wire keeps the sprites of its templates.
    if (isLocked)
        image->SetSprite(isArrow ? m_lockedArrow : m_lockedLine);
    // ShowState finds the wires to tint through this list of the source card.
    source.wires.push_back(image);
    return *image;
}
}
