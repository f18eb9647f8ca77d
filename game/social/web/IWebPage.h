#pragma once

#include "engine/base/text/Json.h"
#include "game/interfaces/social/SocialPlatform.h"

namespace KV
{
/// The web page that hosts a browser build. It is bound only there. The page answers through WebTools::Receive, on the
/// main thread and never inside a call.
class IWebPage
{
public:
    virtual ~IWebPage() = default;

    /// With its query, which holds the portal's launch parameters.
    virtual std::string Address() const = 0;
    virtual SocialPlatform Platform() const = 0;
    /// Calls a function of the page's script.
    virtual void Call(const std::string& function, const std::vector<engine::Json>& arguments) = 0;
};
}
