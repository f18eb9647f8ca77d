#pragma once

#include "game/ui/framework/core/VNController.h"

namespace engine
{
class Text;
}

namespace KV
{
/// One line of the battle's messages: who did what to whom, or who said what, in the colours of the sides.
class ItemBattleChatMessage final : public VNController
{
public:
    void Fields(engine::FieldList& fields) override;
    /// Takes the parameters of KELEvent::ChatMessage: name, icon, text; whether it is of the own team; the kind.
    void OnSetup(KELParams& param) override;

private:
    engine::Colour ColourOf(const std::string& name, bool isOfOwnTeam) const;
    void FitToTexts();
    void GrowFor(engine::Text& rows);

    engine::Colour m_colorOurTeam = engine::Colour::Green;
    engine::Colour m_colorOtherTeam = engine::Colour::Red;
    engine::Colour m_colorNeutralTeam{0.5f, 0.5f, 0.5f, 1};
    std::string m_patchSprites;   // folder of the sprites; they are looked up by name alone
    float m_mostWidth = 620;
    float m_mostHeight = 290;
};
}
