/*
 * Runs the screen at the end of a battle as a timetable of delayed tweens. Init starts all of it
 * at once: the title and picture change immediately, while the sound, the counters and the stars
 * wait for their delays. The counters go through SetKills and SetExp, which also play the ticks;
 * the stars are created in their final places and then animated from there by pair. The battle's
 * record may be null, in which case a defeat with sample numbers is shown.
 */
#include "game/ui/battle/result/WndEndBattle.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/inject/Services.h"
#include "engine/scene/templates/Template.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/LayoutRect.h"
#include "engine/widgets/Sprite.h"
#include "game/interfaces/battle/EndReason.h"
#include "game/interfaces/battle/IUIEndBattle.h"
#include "game/interfaces/ui/KELAnimationEvent.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELTools.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/ui/battle/result/DamageText.h"
#include "game/ui/battle/result/ResultRibbon.h"
#include "game/ui/framework/core/KELResolutionParams.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"
#include "game/ui/framework/views/KELWidget.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(WndEndBattle)

namespace
{
// The first two are played on the title's view, the other two on the window's, so each needs its
// animation there.
constexpr auto titleOfDefeat = KELAnimationEvent::Custom1;
constexpr auto titleOfDraw = KELAnimationEvent::Custom2;
constexpr auto windowOfVictory = KELAnimationEvent::Custom3;
constexpr auto windowOfDraw = KELAnimationEvent::Custom4;

// Seconds. The counters and the stars come in two beats, which follow starsDelay.
constexpr float firstBeat = 2.2f;
constexpr float beatLength = 0.8f;
// Shorter than a beat, so the kills have stopped counting before the experience begins.
constexpr float countingTime = 0.6f;
// Counted from Init, without starsDelay. With the default delay of 1 the sound falls between the
// beats, which begin at 3.2 and 4.0.
constexpr float resultSoundTime = 3.6f;

constexpr float awardHeight = 6;

// Fades from the tint that the image has to white; 0 seconds makes it appear at once when the
// delay is over. As in the helpers below, the lambdas hold plain references, so the tween is bound
// to the award and must not outlive it.
Tween Reveal(Image& award, float seconds)
{
    return Tween::To<Colour>(
        [&award] { return award.Tint(); }, [&award](Colour now) { award.SetTint(now); }, Colour::White, seconds)
        .Bound(award);
}

Tween MoveTo(Image& award, Vec2 place, float seconds)
{
    LayoutRect& rect = award.Rect();
    return Tween::To<Vec2>([&rect] { return rect.AnchoredPosition(); },
        [&rect](Vec2 now) { rect.SetAnchoredPosition(now); }, place, seconds)
        .Bound(award);
}

// Reads x alone and writes it to both axes, so it expects an even scale.
Tween ScaleTo(Image& award, float scale, float seconds)
{
    SceneObject& object = award.Here();
    return Tween::To<float>([&object] { return object.LocalScale().x; },
        [&object](float now) {
            object.SetLocalScale({now, now, 1});
        },
        scale, seconds)
        .Bound(award);
}

// The angle is set at the call, before any delay that the caller adds. The tween starts from the
// given number and not from the object's angles, so the sign of `from` decides the direction: -179
// rises through -90 to 0.
Tween TurnUpright(Image& award, float from, float seconds)
{
    SceneObject& object = award.Here();
    object.SetLocalAngles({0, 0, from});
    return Tween::To<float>([from] { return from; },
        [&object](float now) {
            object.SetLocalAngles({0, 0, now});
        },
        0, seconds)
        .Bound(award);
}
}

void WndEndBattle::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("button", m_button)("title", m_title)("win", m_win)("defeat", m_defeat);
    fields("awardsCount", m_awardsCount)("awardPrefab", m_awardPrefab)("starsDelay", m_starsDelay);
}

void WndEndBattle::OnSetup(KELParams& param) { m_stat = param.Get<IUIEndBattle>(); }

void WndEndBattle::Init()
{
    const BattleResult result = m_stat ? m_stat->BattleResult() : BattleResult::Defeat;
    FitToScreen();
    DelayedFunction(resultSoundTime, [this] { NIMBOTools::PlaySound(Sound()); });
    ShowResult(result);
    ShowReason(m_stat ? m_stat->Reason() : EndReason::None);
    StartCounters();
    AnimateAwards(result);
}

void WndEndBattle::OnChildMouseDown(const KELViewEventArgs& e)
{
    if (e.Item() == KELItem::Button)
        KELGUI::Event(KELEvent::QuitToHangar);
}

/// The title starts in the middle of the screen; its opening animation takes it to the top.
void WndEndBattle::FitToScreen()
{
    const KELResolutionParams& screen = *KELGUI::ResolutionParameters();
    LayoutRect& title = m_title->Rect();
    // For a height of 1080 this is -540; x stays as the template has it.
    title.SetAnchoredPosition({title.AnchoredPosition().x, -0.5f * float(screen.ActiveHeight())});
    // A band that the template lacks is skipped here, but CreateAwards relies on "Gradient" being
    // there.
    for (const char* name : {"Gradient", "GradientR"})
        if (Ref<KELWidget> band = View().GetWidget(name))
            band->SetSize({float(screen.ActiveWidth() / 2), band->Size().y});
}

void WndEndBattle::ShowResult(BattleResult result)
{
    KELView& title = m_title->View();
    View().SetWidget("Image", NIMBOTools::LoadSprite("EndBattle_" + NameOf(result)));
    title.SetWidget("Title", "UI_EndGameCondition_" + NameOf(result));
    if (std::optional<ResultRibbon> ribbon = ResultRibbon::Of(result))
    {
        title.SetWidget("left", NIMBOTools::LoadSprite(ribbon->ends));
        title.SetWidget("right", NIMBOTools::LoadSprite(ribbon->ends));
        title.SetWidget("Frame", NIMBOTools::LoadSprite(ribbon->frame));
        // As with the ribbon, a draw gets the colours of a defeat.
        title.SetWidget("Line", result == BattleResult::Victory ? m_win : m_defeat);
    }

    // BattleResult::None plays no animation.
    if (result == BattleResult::Victory)
        View().PlayAnimation(windowOfVictory);
    else if (result == BattleResult::Defeat)
        title.PlayAnimation(titleOfDefeat);
    else if (result == BattleResult::Draw)
    {
        title.PlayAnimation(titleOfDraw);
        View().PlayAnimation(windowOfDraw);
    }
}

void WndEndBattle::ShowReason(EndReason reason)
{
    // Also keeps m_stat from being read when it is null, as Init passes None in that case.
    if (reason == EndReason::None)
        return;
    View().EnableWidget("Reason", true);
    View().SetWidget(
        "ReasonText", KELGUI::Localize("UI_EndBattle_" + NameOf(reason), DamageText(m_stat->DecidingDamage())));
}

// Counters

void WndEndBattle::StartCounters()
{
    constexpr int sampleKills = 5, sampleExp = 7000;   // without a record
    // With the default delay the kills count from 3.2 to 3.8 seconds and the experience from 4.0
    // to 4.6.
    Tween::To<int>([this] { return m_kills; }, [this](int now) { SetKills(now); },
        m_stat ? m_stat->Kills() : sampleKills, countingTime)
        .Delay(m_starsDelay + firstBeat)
        .Bound(*this);
    Tween::To<int>(
        [this] { return m_exp; }, [this](int now) { SetExp(now); }, m_stat ? m_stat->Exp() : sampleExp, countingTime)
        .Delay(m_starsDelay + firstBeat + beatLength)
        .Bound(*this);
}

void WndEndBattle::SetExp(int exp)
{
    // The tween may deliver the same whole number repeatedly; only a change reaches the widget. As
    // m_exp starts at 0, a result of 0 leaves the template's text.
    if (std::exchange(m_exp, exp) == exp)
        return;
    View().SetWidget("Value1", KELTools::CurrencyFormat(int64_t(exp)));
    // Ticks once per hundred passed, not per point: 1234 to 1290 is silent, 1290 to 1310 ticks.
    if (std::exchange(m_hundreds, exp / 100) != exp / 100)
        NIMBOTools::PlaySound(SoundDeselect());
}

void WndEndBattle::SetKills(int kills)
{
    if (std::exchange(m_kills, kills) == kills)
        return;
    View().SetWidget("Value2", kills);
    NIMBOTools::PlaySound(SoundDeselect());
}

void WndEndBattle::SetPlace(int place)
{
    if (std::exchange(m_place, place) == place)
        return;
    // Shares its widget with SetKills, so the later call of the two is what is seen.
    View().SetWidget("Value2", place == 0 ? "-" : std::to_string(place));
    NIMBOTools::PlaySound(SoundDeselect());
}

// Stars

float WndEndBattle::AwardsMiddle() const
{
    // The centre from which CreateAwards measures the places and from which SlideOut starts, so
    // both have to use the same one.
    return IsBq() ? float(KELGUI::ResolutionParameters()->ActiveWidth() / 4) : 0;
}

std::vector<Ref<Image>> WndEndBattle::CreateAwards()
{
    constexpr float innermost = 140, step = 120;
    Ref<SceneObject> band = View().GetWidget("Gradient")->Widget().Here();
    std::vector<Ref<Image>> awards;
    for (int slot = 0; slot < m_awardsCount; ++slot)
    {
        Ref<Image> award = Container().Create(m_awardPrefab, {.parent = band})->Get<Image>();
        // Slots 0 and 1 lie 140 from the middle, 2 and 3 lie 260, 4 and 5 lie 380; even slots go
        // to the left.
        const float distance = innermost + step * float(slot / 2);
        award->Rect().SetAnchoredPosition({AwardsMiddle() + (slot % 2 == 0 ? -distance : distance), awardHeight});
        awards.push_back(award);
    }
    return awards;
}

void WndEndBattle::AnimateAwards(BattleResult result)
{
    // The timetable is laid out for three pairs. On a victory only the stars of the third pair
    // wake the button, so m_awardsCount has to be at least 5.
    constexpr int outermostPair = 2;
    const float start = m_starsDelay + firstBeat;
    const auto wakeButton = [button = m_button] { button->View().Enable(); };
    const std::vector<Ref<Image>> awards = CreateAwards();
    for (int slot = 0; slot < m_awardsCount; ++slot)
    {
        Image& award = *awards[slot];
        const int pair = slot / 2;
        if (result != BattleResult::Victory)
        {
            // All the stars appear together in the middle, then the outer pairs leave first: pair
            // 2 at once, pair 1 after 0.8 seconds, pair 0 after 1.6. Slot 0 is therefore among the
            // last to move, and wakes the button.
            Reveal(award, 0).Delay(start);
            Tween slide = SlideOut(award, start + float(outermostPair - pair) * beatLength);
            if (slot == 0)
                slide.OnDone(wakeButton);
        }
        else if (pair == 0)
        {
            // On a victory the inner pair slides out while the second is stamped; the outer one
            // follows a beat later.
            Reveal(award, 0).Delay(start);
            SlideOut(award, start);
        }
        else if (pair < outermostPair)
            Stamp(award, start);
        else
            SpinIn(award, slot, start + beatLength).OnDone(wakeButton);
    }
}

Tween WndEndBattle::SlideOut(Image& award, float delay)
{
    constexpr float seconds = 0.3f;
    // The final place from CreateAwards must be read before the star is moved to the middle, or it
    // would slide to where it already is.
    const Vec2 place = award.Rect().AnchoredPosition();
    award.Rect().SetAnchoredPosition({AwardsMiddle(), awardHeight});
    return MoveTo(award, place, seconds).Ease(Ease::OutCubic).Delay(delay);
}

void WndEndBattle::Stamp(Image& award, float delay)
{
    constexpr float startScale = 3;
    // Set at the call; the tween then shrinks the star from 3 to 1, with InExpo keeping most of
    // the change for the end.
    award.Here().SetLocalScale({startScale, startScale, 1});
    for (const Tween& tween : {Reveal(award, beatLength), ScaleTo(award, 1, beatLength)})
        tween.Ease(Ease::InExpo).Delay(delay);
}

/// The star jumps outwards, large and upside down, and then falls back into its place.
Tween WndEndBattle::SpinIn(Image& award, int slot, float delay)
{
    constexpr int leftSlot = 4, rightSlot = 5;
    // Jump and fall last 0.1 + 0.7 seconds, the same as the turn's beat of 0.8, so the star is
    // upright just as it lands.
    constexpr float jumpTime = 0.1f, fallTime = 0.7f, jumpScale = 2, jumpWidth = 50, halfTurn = 179;
    const Vec2 place = award.Rect().AnchoredPosition();
    const Vec2 peak = place + Vec2{slot == rightSlot ? jumpWidth : -jumpWidth, 0};
    for (const Tween& tween : {Reveal(award, jumpTime), ScaleTo(award, jumpScale, jumpTime),
             MoveTo(award, peak, jumpTime), TurnUpright(award, slot == leftSlot ? halfTurn : -halfTurn, beatLength)})
        tween.Ease(Ease::OutCubic).Delay(delay);
    // Starts when the jump ends, so two tweens don't work on the same scale at once; the move
    // below does likewise. That move is returned so that OnDone fires at the landing.
    ScaleTo(award, 1, fallTime).Ease(Ease::InExpo).Delay(delay + jumpTime);
    return MoveTo(award, place, fallTime).Ease(Ease::InExpo).Delay(delay + jumpTime);
}
}
