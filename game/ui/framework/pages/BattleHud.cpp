/*
 * Opens and closes the battle windows to suit a layout mode. LayOut stores the mode, then calls
 * ShowControls for Normal and HideControls for the others; HideControls goes on to LayOutNews
 * unless the car is wrecked. The spectator flag outlasts changes of mode until BattleLeft clears
 * it. ShowControls may call LayOut again, so the stored mode can differ from the requested one.
 */
#include "game/ui/framework/pages/BattleHud.h"

#include "game/interfaces/data/IMainData.h"
#include "game/interfaces/multiplayer/IPlayerListInfo.h"
#include "game/interfaces/multiplayer/IUIPlayer.h"
#include "game/interfaces/settings/IOptions.h"
#include "game/interfaces/ui/KELDebug.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/vehicles/IInput.h"
#include "game/ui/framework/pages/NIMBOManager.h"

using namespace engine;

namespace KV
{
void BattleHud::LayOut(BattleLayoutMode mode)
{
    // Only Normal is turned into Spectator by the flag. A spectator who opens the table of players
    // gets PlayersTable, and the Normal that follows brings his own windows back.
    if (mode == BattleLayoutMode::Spectator || (mode == BattleLayoutMode::Normal && m_isSpectator))
    {
        m_isSpectator = true;
        m_mode = BattleLayoutMode::Spectator;
        HideControls();
        return;
    }
    m_mode = mode;
    if (mode == BattleLayoutMode::Normal)
        ShowControls();
    else
        HideControls();
}

void BattleHud::ShowControls()
{
    Ref<IUIPlayer> me = m_mainData->PlayerListInfo().MyPlayer();
    bool hasUnit = me && me->CurrentUnit();
    KELDebug::Log(KELDebug::Source::Temp, "BattleLayout; without a unit: {0}", !hasUnit);
    // No window is touched in this case, although LayOut has already stored Normal.
    if (!hasUnit)
        return;
    KELDebug::Log(KELDebug::Source::Temp, "BattleLayout {0}", m_mode);

    m_windows->Hide({KELWindow::UnitSelection});
    // The nested call replaces Normal with Hidden and ends in HideControls, so it cannot come back
    // here.
    if (m_windows->WindowExists(KELWindow::Settings))   // the car has started behind them
        return LayOut(BattleLayoutMode::Hidden);
    const bool isMobile = m_input->IsMobile();
    auto show = [this](std::initializer_list<KELWindow> windows) {
        for (KELWindow window : windows)
            m_windows->EnableOrShow(window);
    };
    show({KELWindow::BattleIndicators, KELWindow::BattleChatMessage});
    if (isMobile)
        show({KELWindow::BattleJoystick, KELWindow::BattleJoystickTurret, KELWindow::BattleShooting,
            KELWindow::CruiseControl});
    else
        show({KELWindow::BattleControls});
    // The compact consumables need both a mobile device and the option; on a desktop the option
    // has no effect.
    show({isMobile && m_options->CompactConsumables() ? KELWindow::WndBattleConsumablesCompact
                                                      : KELWindow::BattleConsumables,
        KELWindow::BattleEquipment, KELWindow::BattleAmmunition, KELWindow::BattleTurretRotationIndicator,
        KELWindow::WndBattleFeedbackHit, KELWindow::BattleBinoculars, KELWindow::BattleCenter,
        KELWindow::BattleIndicatorCommands, KELWindow::BattleScoreOfCommand, KELWindow::BattleChat,
        KELWindow::BattleCaptureBases, KELWindow::BattleMiniMap, KELWindow::BattleDebuff});
    // Goes out after the windows have been requested and before a wrecked car loses its controls
    // again.
    KELGUI::Event(KELEvent::BattleUIInited);
    if (me->IsDestroyed())   // the settings or the table were closed between two cars
        LayOut(BattleLayoutMode::Wrecked);
}

void BattleHud::HideControls()
{
    if (m_mode == BattleLayoutMode::Spectator)
        m_windows->Hide({KELWindow::Settings, KELWindow::Background, KELWindow::UnitSelection});
    // The list can name the windows of both mobile and desktop play, because DisableWindow skips a
    // window that does not exist.
    for (KELWindow window :
        {KELWindow::BattleEquipment, KELWindow::BattleAmmunition, KELWindow::BattleControls, KELWindow::BattleJoystick,
            KELWindow::BattleJoystickTurret, KELWindow::BattleConsumables, KELWindow::WndBattleConsumablesCompact,
            KELWindow::BattleTurretRotationIndicator, KELWindow::BattleDebuff, KELWindow::BattleBinoculars,
            KELWindow::CruiseControl, KELWindow::BattleShooting, KELWindow::WndBattleFeedbackHit})
        m_windows->DisableWindow(window);
    if (m_mode != BattleLayoutMode::Wrecked)   // then the rest stays, so that the player sees who wrecked him
        LayOutNews();
}

void BattleHud::LayOutNews()
{
    // Disables the news windows and brings most of them back for a player with no vehicle left
    // alive. With PlayersTable and no living unit, ShowNews restores them all except the minimap
    // and the spectator window. With a living unit they stay disabled.
    const bool isSpectator = m_mode == BattleLayoutMode::Spectator;
    m_windows->Hide({KELWindow::BattleChat});
    // A spectator's windows are not disabled first, since ShowNews is about to ask for nearly all
    // of them.
    if (!isSpectator)
        for (KELWindow window : {KELWindow::BattleIndicators, KELWindow::BattleCaptureBases,
                 KELWindow::BattleScoreOfCommand, KELWindow::BattleIndicatorCommands, KELWindow::BattleMiniMap,
                 KELWindow::BattleChatMessage, KELWindow::BattleSpectator, KELWindow::BattleCenter})
            m_windows->DisableWindow(window);

    if (m_mode == BattleLayoutMode::Hidden || m_mainData->HasAliveUnits())
        return;
    ShowNews();
    if (!isSpectator)
        return;
    // The loop above was skipped for a spectator, so his minimap has to be disabled here.
    m_windows->DisableWindow(KELWindow::BattleMiniMap);
    m_windows->EnableOrShow(KELWindow::BattleSpectator);
}

void BattleHud::ShowNews()
{
    for (KELWindow window : {KELWindow::BattleIndicators, KELWindow::BattleCaptureBases,
             KELWindow::BattleScoreOfCommand, KELWindow::BattleIndicatorCommands, KELWindow::BattleChatMessage,
             KELWindow::BattleCenter, KELWindow::BattleChat})
        m_windows->EnableOrShow(window);
}
}
