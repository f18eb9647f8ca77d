/*
 * Opens the dialogs through which a player invites friends and posts to Odnoklassniki. Whichever
 * dialog is opened gets the function from CreateCanvas, so that the layer laid over the game is
 * removed when the dialog ends. Level and achievement posts go through ShowShareDialog, which
 * builds a card that leads back to the game, while Post publishes a picture handed to it.
 */
#include "game/social/ok/OkMobile.h"

#include "engine/base/App.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/scene/inject/Services.h"
#include "engine/widgets/Canvas.h"
#include "game/interfaces/progression/AchievementsIds.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/ui/Localizer.h"
#include "game/social/hub/SocialSites.h"

using namespace engine;

namespace KV::SocialNetworks
{
/// Covers the game with the layer on which the library shows a dialog. The returned function removes it.
IOkSdk::DialogEnded OkMobile::CreateCanvas()
{
    Ref<SceneObject> layer =
        Here().TheServices().Create("SocialNetworksSettings/DialogLayer", {.parent = m_ui->Canvas()->Here()});
    layer->Name = "Canvas";
    // The function holds its own reference to the layer, so it removes just the one made for its
    // dialog.
    return [layer] { Destroy(layer); };
}

void OkMobile::InviteFriend()
{
    // Without the permission no layer appears either, since CreateCanvas runs only as an argument
    // of this call.
    if (m_hasValuableAccessPermission)
        m_sdk->OpenInviteDialog(Localizer::GetText("textVkInvitation"), CreateCanvas());
}

void OkMobile::Post(const std::string& text, const std::string& png)
{
    Log::Info("HS: OKMobile.ShowShareDialog");
    if (!m_hasValuableAccessPermission)
        return Log::Info("HS: OKMobile.ShowShareDialog -> if (!hasValuableAccessPermission). RETURN");
    m_sdk->OpenPublishDialog({IOkSdk::TextItem{text}, IOkSdk::PhotoItem{png}}, CreateCanvas());
}

void OkMobile::PostNewLevelToWall()
{
    // At level 12 the photo id is "level/12", which ShowShareDialog uses twice: as the card's mark
    // and, between postPicturesUrl and ".png", as the address of its picture.
    ShowShareDialog(Localizer::GetText("textNewLevel", {PlayerLevel()}), Format("level/{0}", PlayerLevel()));
}

void OkMobile::PostAchievement(AchievementId achievement, const std::string& text)
{
    ShowShareDialog(text, "achievements/" + NameOf(achievement));
}

void OkMobile::ShowShareDialog(const std::string& text, const std::string& photoId)
{
    const IOkSdk::Settings settings = m_sdk->AppSettings();
    const IOkSdk::AppItem game{.text = text,
        .imageUrl = settings.postPicturesUrl + photoId + ".png",
        .imageMark = photoId,
        .imageTitle = App::Product(),
        .actionText = SocialSites::Instance().ok + "/game/" + settings.appId,
        .actionMark = " "};
    m_sdk->OpenPublishDialog({IOkSdk::TextItem{text}, game}, CreateCanvas());
}

std::string OkMobile::GetPriceStringById(const std::string& itemID) const { return Localizer::GetText(itemID); }
}
