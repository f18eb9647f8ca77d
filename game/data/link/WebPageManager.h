#pragma once

#include "engine/base/objects/Injected.h"
#include "game/core/bus/SenderBase.h"
#include "game/interfaces/data/link/IWebPageManager.h"

namespace KV
{
class IProfile;

/// Opens the server's web pages. They can change the profile, so it is saved, and thereby refreshed, whenever the
/// player returns to the game.
class WebPageManager final : public NodeSenderBase, public virtual IWebPageManager
{
public:
    void StepCreate() override;
    void StepDestroy() override;

    void OpenParticularClanWebPage(const KV::Clan& clan) override;
    void OpenPage(Page page) override;
    void OpenClansWebPage() override;
    void OpenURL(const std::string& url) override;
    /// Returns whether a page was opened and the player has not yet returned to the game.
    bool IsSiteOpened() const { return m_isSiteOpened; }

private:
    void OpenPath(const std::string& path);
    void OnFocusGained();

    bool m_isSiteOpened = false;
    engine::Injected<IProfile> m_profile;
};
}
