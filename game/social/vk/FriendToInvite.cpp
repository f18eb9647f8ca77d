/*
 * Shows a friend's name in a row and, on a click, sends him an invitation through VK's API. The
 * routine waits for the answer and opens a web page if VK wants a confirmation first.
 */
#include "game/social/vk/FriendToInvite.h"

#include "engine/base/objects/Creatable.h"
#include "engine/widgets/LayoutRect.h"
#include "game/interfaces/data/link/Manager.h"
#include "game/interfaces/ui/Localizer.h"
#include "game/social/vk/VkApi.h"
#include "game/ui/framework/views/KELView.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(FriendToInvite)

void FriendToInvite::Init() { View().SetPlainWidget("Name", m_friend.FirstName + " " + m_friend.LastName); }

float FriendToInvite::ItemHeight() const { return Rect().SizeDelta().y; }

Routine FriendToInvite::Invite()
{
    constexpr int validationRequired = 17;   // VK wants the player to confirm something on its web site
    if (m_friend.Id.empty())
        co_return;
    // Spaces travel as plus signs: "Join me" is escaped to "Join%20me" and then becomes "Join+me".
    const std::string text = Replaced(EscapeUrl(Localizer::GetText("textVkInvitation")), "%20", "+");
    const Vkontakte::VkRequest request =
        Vkontakte::VkApi::Apps().SendRequest({{"user_id", m_friend.Id}, {"text", text}, {"type", "invite"}});
    co_await Until(request);
    const Json error = request.Answer()["error"];
    // The page to open comes with the error itself; after another answer the routine just ends.
    if (error["error_code"].Int() == validationRequired)
        Http::Manager::OpenDirectURL(error["redirect_uri"].Text());
}
}
