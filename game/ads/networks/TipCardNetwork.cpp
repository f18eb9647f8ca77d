/*
 * Puts a tip card on the screen in place of a video and turns its end into Completed or Dismissed.
 */
#include "game/ads/networks/TipCardNetwork.h"

#include "engine/resources/Resources.h"
#include "engine/scene/templates/Template.h"
#include "game/ads/networks/TipCard.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/ui/framework/core/KELManager.h"

using namespace engine;

namespace KV
{
void TipCardNetwork::Show(const std::string& placement)
{
    m_card = KELGUI::Manager()->AddChild(Resources::Load<Template>("UI/Elements/TipCard")).As<TipCard>();
    m_card->Ended.Add(
        this, [=, this](bool isComplete) { Events(isComplete ? AdEvent::Completed : AdEvent::Dismissed, placement); });
    // Delayed by 0 s so that Started is raised after Show has returned, as AdNetwork promises.
    CallAfter(0, [=, this] { Events(AdEvent::Started, placement); });
}
}
