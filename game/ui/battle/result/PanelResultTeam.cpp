/*
 * Shows the players of a battle in two columns with the damage of both sides, and lets a clan's
 * leader invite one of them. Init sorts the players, splits them into m_playersLeft and
 * m_playersRight, and builds both the rows and the damage text from the result, so this order has
 * to stay. A click on a row is remembered in m_currentClickedItem, which decides whether the
 * invite button works and whom the request names.
 */
#include "game/ui/battle/result/PanelResultTeam.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "game/interfaces/clans/Clan.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/multiplayer/IPlayerListInfo.h"
#include "game/interfaces/multiplayer/PlayerRank.h"
#include "game/interfaces/social/PlayerActionRequest.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELViewEvent.h"
#include "game/ui/battle/result/DamageText.h"
#include "game/ui/battle/selection/ItemBattlePlayer.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(PanelResultTeam)

namespace
{
// Takes the highest value on the rival side, not a sum: 900 for the player and 1200 and 700 for
// two others give 900 and 1200.
DamageScore OwnAndBestRivalDamage(const std::vector<Ref<IUIPlayer>>& players)
{
    DamageScore damage;
    for (const Ref<IUIPlayer>& player : players)
    {
        int& best = player->IsMe() ? damage.own : damage.rival;
        best = std::max(best, player->GetStatisticItem(StatisticParameter::Damage, 0));
    }
    return damage;
}
}

void PanelResultTeam::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("panelL", m_panelL)("panelR", m_panelR)("gridL", m_gridL)("gridR", m_gridR)("invite", m_invite);
}

void PanelResultTeam::OnSetup(KELParams& param)
{
    m_players = param.Get<Players>();
    m_myTeam = m_maindata->PlayerListInfo().MyTeam();
}

void PanelResultTeam::Init()
{
    // The clan is tested first because IsLedBy is called on it; a player without one doesn't see
    // the button either.
    m_invite->Here().SetActive(
        m_profile->Clan() && m_profile->Clan()->IsLedBy(m_profile->ID()));   // the others may not
    m_invite->View().SetDisableOnStart(true);   // until a row is chosen
    // Has to come before the split, as both ways of splitting keep the order they find. Being
    // stable, it leaves players of equal rank in the order in which they came.
    std::ranges::stable_sort(m_players, {}, [](const Ref<IUIPlayer>& player) { return RankOf(*player); });
    if (GameData::IsTeamMode())
        SplitByTeam();
    else
        SplitRanking();
    CreatePlayersByPanel(*m_panelL, *m_gridL, m_playersLeft);
    CreatePlayersByPanel(*m_panelR, *m_gridR, m_playersRight);
    // In a team battle the left list is the player's team, so the sums are already own and rival.
    // In a single ranking the columns are no sides, so the player is compared with the best of the
    // others.
    View().SetWidget("Result",
        DamageText(GameData::IsTeamMode() ? DamageScore{GetTotalValue(m_playersLeft, StatisticParameter::Damage),
                                                GetTotalValue(m_playersRight, StatisticParameter::Damage)}
                                          : OwnAndBestRivalDamage(m_players)));
}

/// A Deathmatch has one ranking, which goes on in the right column.
void PanelResultTeam::SplitRanking()
{
    // Rounded up, so an odd player goes to the left: seven give (7 + 1) / 2 = 4 on the left and 3
    // on the right, eight give 4 and 4.
    const auto middle = m_players.begin() + (std::ssize(m_players) + 1) / 2;
    m_playersLeft.assign(m_players.begin(), middle);
    m_playersRight.assign(middle, m_players.end());
}

void PanelResultTeam::SplitByTeam()
{
    // Everyone who is not in the player's team goes to the right, whatever his team number.
    for (const Ref<IUIPlayer>& player : m_players)
        (player->Team() == m_myTeam ? m_playersLeft : m_playersRight).push_back(player);
}

void PanelResultTeam::CreatePlayersByPanel(VNController& panel, SceneObject& grid, const Players& players)
{
    for (const Ref<IUIPlayer>& player : players)
    {
        Ref<KELController> row = panel.AddChild(KELItem::PlayerResult, grid);
        // The new row is already among the children, hence the -1: the first row of an empty panel
        // gets index 0.
        row->View().SetIndex(int(panel.Children().size()) - 1);
        row->Setup({player});
    }
}

int PanelResultTeam::GetTotalValue(const Players& team, StatisticParameter parameter)
{
    int total = 0;
    for (const Ref<IUIPlayer>& player : team)
        total += player->GetStatisticItem(parameter, 0);
    return total;
}

// Asked when a row is chosen and again when the button is clicked, so the button's state and the
// request follow one rule.
bool PanelResultTeam::CanBeInvited(const IUIPlayer& player)
{
    return !player.IsBot() && !player.IsMe() && !player.HasClan();
}

void PanelResultTeam::OnChildClick(const KELViewEventArgs& e)
{
    if (e.Item() == KELItem::PlayerResult)
    {
        // Must happen before the member is overwritten, or the former row would stay selected.
        if (m_currentClickedItem)
            m_currentClickedItem->View().Deselect();
        m_currentClickedItem = e.controller.Here().Get<ItemBattlePlayer>();
        // Set anew in both directions at each choice, since the former row may have left the
        // button in the other state.
        m_invite->View().Perform(
            CanBeInvited(*m_currentClickedItem->Player()) ? KELViewEvent::Enable : KELViewEvent::Disable);
    }
    else if (e.Item() == KELItem::Button && m_currentClickedItem && CanBeInvited(*m_currentClickedItem->Player()))
        KELGUI::Event(
            KELEvent::PlayerRequest, {PlayerActionRequest::InviteToClan, m_currentClickedItem->Player()->InnerID()});
}
}
