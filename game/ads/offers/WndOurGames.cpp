/*
 * Fills a grid with a card for each templated game that has a store page on the current platform,
 * and turns a click on a card into a player request. The card's index is the link between the two:
 * it is set when the card is made and read back on the click.
 */
#include "game/ads/offers/WndOurGames.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Sprite.h"
#include "game/interfaces/data/IDevelopmentData.h"
#include "game/interfaces/social/PlayerActionRequest.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/interfaces/ui/VNPage.h"
#include "game/ui/framework/pages/NIMBOManager.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"
#include "game/ui/framework/views/KELWidget.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(WndOurGames)

void WndOurGames::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("grid", m_grid)("content", m_content)("games", m_games)("scrollBar", m_scrollBar);
}

void WndOurGames::Init()
{
    ChooseGamesToShow();
    // The scroll bar's gamepad frame is shrunk to nothing when no gamepad is in use.
    if (m_scrollBar && !NIMBOManager::IsGamepad())
        m_scrollBar->View().GetWidget("JoyFrame")->SetScale({0, 0});
}

void WndOurGames::ChooseGamesToShow()
{
    // The index passed on is the place in m_games, not in the grid. If game 1 of three has no
    // page, the two cards carry 0 and 2.
    for (int index = 0; index < int(m_games.size()); ++index)
        if (!PlatformPredicat(m_games[size_t(index)]))
            AddItem(m_games[size_t(index)], index);
    // Counted after the loop, so the "Nothing" widget shows only when the grid has no card.
    View().EnableWidget("Nothing", m_grid->ChildCount() == 0);
}

bool WndOurGames::PlatformPredicat(const GameItem& game) const
{
    return game.LinkOn(m_developmentData->Platform()).empty();
}

void WndOurGames::AddItem(const GameItem& game, int index)
{
    Ref<VNController> card = m_content->AddChild(KELItem::OurGames, m_grid).As<VNController>();
    // The count includes the card just added, so 1 means the first card, which takes the gamepad
    // focus.
    if (m_grid->ChildCount() == 1 && NIMBOManager::IsGamepad())
        card->JoyFocus();
    KELView& item = card->View();
    item.SetIndex(index);
    item.SetWidget("Image", NIMBOTools::LoadSprite(game.sprite));
    item.SetPlainWidget("Name", game.name);
}

void WndOurGames::OnChildClick(const KELViewEventArgs& e)
{
    if (e.Item() != KELItem::OurGames)
        return;
    // The index leads back to the same game that AddItem was given, so m_games must keep its order
    // while cards exist.
    KELGUI::Event(KELEvent::PlayerRequest, {PlayerActionRequest::OurGame, Ref(m_games.at(size_t(e.Index())))});
    NIMBOManager::Layout(VNPage::Hangar);
}
}
