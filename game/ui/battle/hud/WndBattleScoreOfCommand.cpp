/*
 * Shows two scores and the remaining time. In team mode the scores come with ScoreUpdate events;
 * otherwise StepFrame works them out from the battle's statistics in each frame. The tests of the
 * mode exclude each other, so only one source writes the labels at a time. Both pass raw points to
 * ShowScore, which scales them for display.
 */
#include "game/ui/battle/hud/WndBattleScoreOfCommand.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Text.h"
#include "game/interfaces/battle/IBattleController.h"
#include "game/interfaces/battle/statistics/PlayerStat.h"
#include "game/interfaces/battle/statistics/StatisticParameter.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/multiplayer/IPlayerListInfo.h"
#include "game/interfaces/multiplayer/IUIPlayer.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/KELItem.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/vehicles/ButtonKey.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELViewEventArgs.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(WndBattleScoreOfCommand)

void WndBattleScoreOfCommand::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("timer", m_timer)("backRect", m_backRect);
    fields("ourTeamCountLabels", m_ourTeamCountLabels)("enemyTeamCountLabels", m_enemyTeamCountLabels);
}

void WndBattleScoreOfCommand::Init()
{
    // In team mode nothing else fills the labels until the first ScoreUpdate event.
    m_ourTeamCountLabels->SetContent("0");
    m_enemyTeamCountLabels->SetContent("0");
}

std::string WndBattleScoreOfCommand::Timer() const { return m_timer->Content(); }
void WndBattleScoreOfCommand::SetTimer(const std::string& text) { m_timer->SetContent(text); }

void WndBattleScoreOfCommand::StepFrame()
{
    // If any of these conditions fails, the label keeps its last text.
    if (m_profile->BattleTutorialCompleted() && !View().IsClosing() && m_battleController)
        m_clock.Show(*m_timer, m_battleController->TimeRemaining());
    if (!GameData::IsTeamMode() && m_battleController)
        ShowDeathmatchScore();
}

void WndBattleScoreOfCommand::ShowDeathmatchScore()
{
    const Ref<IUIPlayer> me = m_maindata->PlayerListInfo().MyPlayer();
    int own = 0, bestRival = 0;
    for (const auto& [playerId, stat] : m_battleController->GameStat())
    {
        // The reference selects which maximum this entry may raise. With own damage 350 and rivals
        // at 420 and 900, the result is 350 and 900. If the own player isn't known, everyone
        // counts as a rival and the own score stays 0.
        int& best = me && playerId == me->ID() ? own : bestRival;
        best = std::max(best, stat->Stats().Get(StatisticParameter::Damage));
    }
    ShowScore(own, bestRival);
}

void WndBattleScoreOfCommand::KELEventHandler(KELEvent event, KELParams& param)
{
    if (event != KELEvent::ScoreUpdate || !GameData::IsTeamMode())
        return;
    // The event lists the scores by team number. For team 0 ours is value 0; for any other number
    // ours is value 1 and the enemy's is value 0.
    const int ourPlace = m_maindata->PlayerListInfo().MyTeam() == 0 ? 0 : 1;
    ShowScore(param.Get<int>(ourPlace), param.Get<int>(1 - ourPlace));
}

void WndBattleScoreOfCommand::ShowScore(int ours, int enemy)
{
    constexpr int pointsPerFigure = 100;
    // Whole-number division drops the rest: 250 points show as 2, and 99 as 0.
    m_ourTeamCountLabels->SetContent(std::to_string(ours / pointsPerFigure));
    m_enemyTeamCountLabels->SetContent(std::to_string(enemy / pointsPerFigure));
    if (!m_backRect)
        return;
    const Vec3 angles = m_backRect->LocalAngles();
    // Compares the raw points and not the figures shown: 250 against 220 turns the background to
    // our side although both labels read 2. A draw gives the same angle as an enemy lead.
    m_backRect->SetLocalAngles({angles.x, ours > enemy ? 180.f : 0.f, angles.z});
}

void WndBattleScoreOfCommand::OnChildMouseDown(const KELViewEventArgs& e)
{
    constexpr int tableButton = 100;
    if (e.Item() == KELItem::Button && e.Index() == tableButton)
        KELGUI::Event(KELEvent::Button, {ButtonKey::Tab});
}
}
