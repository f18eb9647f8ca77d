/*
 * Fills one line of a linking window: title, icon, value text and a nested button. Show resets
 * these parts and hides the button, so it has to run before ShowButton or ShowLinkedMail, which
 * build on that bare state. The button is a controller with a view of its own, so its texts and
 * pictures are set there and not on the line.
 */
#include "game/social/windows/ItemSocial.h"

#include "engine/base/objects/Creatable.h"
#include "engine/resources/Fields.h"
#include "engine/resources/Resources.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Sprite.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/social/SocialPlatform.h"
#include "game/interfaces/ui/NIMBOTools.h"
#include "game/ui/framework/views/KELView.h"
#include "game/ui/framework/views/KELWidget.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(ItemSocial)

void ItemSocial::Fields(FieldList& fields)
{
    VNController::Fields(fields);
    fields("button", m_button);
}

void ItemSocial::Show(SocialPlatform platform, const std::string& title, int index)
{
    Here().SetActive(true);
    View().SetIndex(index);
    View().GetWidget("Image")->Hide();
    View().SetWidget("Text", title);
    View().SetWidget("Icon", NIMBOTools::LoadSprite("Icon_Social_" + NameOf(platform)));
    View().SetPlainWidget("Value", "");
    m_button->View().SetIndex(index);
    m_button->Here().SetActive(false);
}

void ItemSocial::ShowButton(const std::string& text, bool leadsOn)
{
    m_button->Here().SetActive(true);
    KELView& button = m_button->View();
    button.SetWidget("Background", NIMBOTools::LoadSprite(leadsOn ? "buttonGreen" : "buttonBlue"));
    button.SetWidget("Text", text);
    // A name the palette doesn't have falls back to a default-constructed Colour, so the text is
    // coloured in either case.
    button.SetWidget("Text", Palette::Find(leadsOn ? "ink" : "bone").value_or(Colour()));
}

void ItemSocial::ShowLinkedMail()
{
    constexpr float aboveAddress = 20;
    View().GetWidget("Text")->SetPosY(aboveAddress);
    ShowButton("UI_MailLinked", false);
    // The address itself appears only once it is confirmed.
    if (m_profile->PlayerEmailConfirmed())
        View().SetPlainWidget("Value", m_profile->PlayerEmail());
    else
        View().SetWidget("Value", "UI_RequiresConfirmation");
}
}
