/*
 * Asks the hosting page to load a picture and gives it a callback id for the answer. Without a
 * page no callback is taken and the action is never called.
 */
#include "game/social/web/WebAvatarDownloader.h"

#include "engine/base/objects/Creatable.h"
#include "game/social/hub/CallbackPool.h"

using namespace engine;

namespace KV
{
ENGINE_CLASS(WebAvatarDownloader)

void WebAvatarDownloader::StepCreate()
{
    m_instance = Ref<WebAvatarDownloader>(this);
    CallbackPool::instance().Initialize();
}

void WebAvatarDownloader::Download(const std::string& url, WebTools::PageAnswer action)
{
    if (WebTools::HasPage())
        WebTools::Call("DownloadAvatar", {url, WebTools::CallbackFor(std::move(action))});
}
}
