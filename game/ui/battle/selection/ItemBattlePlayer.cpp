/*
 * Fills a player's row with his name, his battle figures and the two colours that tell the
 * viewer's own row, his side and the other side apart. The player comes with OnSetup, SetPlayer or
 * UpdateUI, but only UpdateUI writes to the widgets; Init calls it with the player stored by then.
 * A row may have no player.
 */
#include "game/ui/battle/selection/ItemBattlePlayer.h"

#include "engine/base/Log.h"
#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "game/core/text/ShownName.h"
#include "game/interfaces/battle/statistics/StatisticParameter.h"
#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/multiplayer/IPlayerListInfo.h"
#include "game/interfaces/multiplayer/IUIPlayer.h"
#include "game/interfaces/ui/KELDebug.h"
#include "game/interfaces/ui/KELParams.h"
#include "game/interfaces/ui/KELTools.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/ui/battle/common/BattleLookups.h"
#include "game/ui/framework/views/KELView.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(ItemBattlePlayer)

void PlayerTypeColor::Fields(FieldList& fields) { fields("left", Left)("right", Right); }

void ItemBattlePlayer::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("colors", m_colors);
}

int ItemBattlePlayer::Team() const { return m_player ? m_player->Team() : -1; }
int ItemBattlePlayer::PlayerId() const { return m_player ? m_player->ID() : -1; }
bool ItemBattlePlayer::IsMe() const { return m_player && m_player->IsMe(); }

void ItemBattlePlayer::OnSetup(KELParams& param)
{
    // Without a player in the parameters the stored one stays.
    if (param.Contains<IUIPlayer>())
        m_player = param.Get<IUIPlayer>();
}

void ItemBattlePlayer::Init()
{
    NIMBOTools::PlaySound(Sound());
    UpdateUI(m_player);
}

void ItemBattlePlayer::UpdateUI(Ref<IUIPlayer> player)
{
    m_player = player;
    // The null is already stored, so Team and PlayerId return -1 from here on, while the widgets
    // keep what they showed.
    if (!player)
        return KELDebug::Warning(KELDebug::Source::Temp, View(), "IUIPlayer is null!");
    View().SetPlainWidget("Name", ShownName(player->Name()));
    ShowColours();
    // The room shares no experience, so this column shows the damage and the templates head it with that icon.
    const int damage = player->GetStatisticItem(StatisticParameter::Damage, 0);
    const int64_t shown = player->GetStatisticItem(StatisticParameter::Experience, damage);
    View().SetWidget("Exp", KELTools::CurrencyFormat(shown));
    View().SetWidget("Frags", player->GetStatisticItem(StatisticParameter::Kills, 0));
    View().SetWidget("Deaths", player->GetStatisticItem(StatisticParameter::Deaths, 0));
}

void ItemBattlePlayer::ShowColours()
{
    // IsMe is asked first, because the viewer belongs to his own side too and would otherwise get
    // the colours of an ally.
    const Relation relation = IsMe() ? Me : IsOnOwnSide(*m_player, m_maindata->PlayerListInfo()) ? Ally : Enemy;
    // The value of Relation is the index into m_colors. With two pairs only Me, which is 2, would
    // fail here.
    if (relation >= m_colors.size())
        return Log::Error("A player's row needs three pairs of colours", this);
    View().SetWidget("BackgroundLeft", m_colors[relation].Left);
    View().SetWidget("BackgroundRight", m_colors[relation].Right);
}
}
