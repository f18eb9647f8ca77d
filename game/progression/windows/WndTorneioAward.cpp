/*
 * Lays out one card per award in a row, or as a podium when there are exactly three. OnSetup
 * stores the list and has to run before Init, which creates the cards through AddCard; ShowPrize
 * then fills each card and ShowLight tints it. The position in the list decides where a card
 * stands, while the award's own place decides its pictures and colours, so the order of the list
 * matters. A click on the window itself or on its button hides it.
 */
#include "game/progression/windows/WndTorneioAward.h"

#include "engine/base/Format.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Sprite.h"
#include "game/core/values/CurrencyValue.h"
#include "game/interfaces/progression/ratings/RatingArea.h"
#include "game/interfaces/ui/IUITorneioAward.h"
#include "game/interfaces/ui/KELAnimationEvent.h"
#include "game/interfaces/ui/KELDebug.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELTools.h"
#include "game/interfaces/ui/KELWindow.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/ui/framework/core/KELResolutionParams.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"
#include "game/ui/framework/views/KELWidget.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(WndTorneioAward)

namespace
{
// Serves both as the number of cards that makes a podium and as the last place with its own cup
// and colours.
constexpr int podiumPlaces = 3;
}

void WndTorneioAward::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("panelTop", m_panelTop)("btnBack", m_btnBack)("colorsGlow", m_colorsGlow)("colorsLight", m_colorsLight);
}

void WndTorneioAward::OnSetup(KELParams& param) { m_awards = param.Get<std::vector<Ref<IUITorneioAward>>>(); }

void WndTorneioAward::Init()
{
    const float width = float(KELGUI::ResolutionParameters()->ActiveWidth());
    for (int growingBand : {0, 1})
        m_panelTop->View().SetAnimationValue(KELAnimationEvent::Open, growingBand, {width, 0, 0, 0});
    // Without awards the window stays open with no cards, and the back button keeps its place in
    // the order.
    if (m_awards.empty())
        return KELDebug::Error(KELDebug::Source::Temp, "IUITorneioAward[] is NULL or empty");
    KELDebug::Log(KELDebug::Source::Temp, "Awards: {0}", int(m_awards.size()));
    for (int i = 0; i < int(m_awards.size()); ++i)
        AddCard(i);
    // Has to follow the loop, because each new card changes the order of the children among which
    // the button is moved.
    m_btnBack->Here().MoveToIndex(-1);
}

/// Three cards stand as on a podium: the first in the middle, the others smaller.
void WndTorneioAward::AddCard(int index)
{
    constexpr float cardStep = 570, firstY = -610, otherY = -660;
    constexpr auto shrink = KELAnimationEvent::Custom1;
    const int count = int(m_awards.size());
    const bool isPodium = count == podiumPlaces;
    // On a podium the first two swap: index 0 takes slot 1, the middle, index 1 takes slot 0 and
    // index 2 keeps slot 2. With any other count the slot is the index.
    const int slot = isPodium && index < 2 ? 1 - index : index;

    Ref<KELController> card = AddChild(KELItem::TorneioAward);
    card->View().SetIndex(index);
    // The first card stands 50 units higher than the rest, whatever the count; only the swap and
    // the shrinking depend on the podium.
    card->SetPosition({KELTools::GetCenteredItemsPosition(count, slot, cardStep, 0), index == 0 ? firstY : otherY, 0});
    ShowPrize(card->View(), *m_awards[size_t(index)]);
    if (isPodium && index > 0)
        card->View().PlayAnimation(shrink);
}

void WndTorneioAward::ShowPrize(KELView& card, const IUITorneioAward& prize) const
{
    const int place = prize.Place();
    // Place 2 gives "Cup_2" and the picture of its rating area; place 5 gives "Cup_4" and
    // "TAward_Medium", which all places after the third share.
    const bool isOnPodium = place <= podiumPlaces;
    card.SetWidget("Title", prize.Name());
    card.SetWidget("Image", NIMBOTools::LoadSprite(Format("Cup_{0}", isOnPodium ? place : podiumPlaces + 1)));
    card.SetWidget("Text", KELGUI::Localize("UI_TAward_Text", place));
    card.SetWidget("BigImage", NIMBOTools::LoadSprite("TAward_" + (isOnPodium ? NameOf(prize.Area()) : "Medium")));
    card.SetWidget("Value", KELTools::CurrencyFormat(prize.Award()->Amount()));
    card.SetWidget("Icon", NIMBOTools::GetPriceIcon(prize.Award()->Type()));
    ShowLight(card, place);
}

void WndTorneioAward::ShowLight(KELView& card, int place) const
{
    // Place 1 gives index 0, and place 5 is cut to 3 and gives index 2. The clamp comes before the
    // subtraction so that a place below 1 can't wrap round to a huge unsigned index.
    const size_t color = size_t(std::clamp(place, 1, podiumPlaces) - 1);
    if (color < m_colorsGlow.size())
        card.GetWidget("Glow")->SetColor(m_colorsGlow[color]);
    // The two colour lists are filled separately and may differ in length, so each is checked by
    // itself; a missing colour leaves the widgets as they are.
    if (color >= m_colorsLight.size())
        return;
    card.GetWidget("Light")->SetColor(m_colorsLight[color]);
    for (const char* frame : {"LightFrame1", "LightFrame2"})
        card.GetWidget(frame)->SetColor(KELTools::SetAlpha(m_colorsLight[color], 0.5f));
}

void WndTorneioAward::OnViewClick(const KELViewEventArgs&) { KELGUI::Hide({KELWindow::TorneioAward}); }

void WndTorneioAward::OnChildClick(const KELViewEventArgs& e)
{
    if (e.Item() == KELItem::Button)
        KELGUI::Hide({KELWindow::TorneioAward});
}
}
