#pragma once

#include "engine/inject/Injected.h"
#include "game/core/bus/SenderBase.h"
#include "game/interfaces/data/IWebPageManager.h"

namespace KV
{
class IProfile;

/// What the player does on the site changes his profile: it is saved, and so brought up to date, whenever he comes back
/// to the game.
class WebPageManager final : public NodeSenderBase, public virtual IWebPageManager
{
public:
    void StepCreate() override;
    void StepDestroy() override;

    void OpenParticularClanWebPage(const KV::Clan& clan) override;
    void OpenPage(Page page) override;
    void OpenClansWebPage() override;
    void OpenURL(const std::string& url) override;

private:
    void OnFocusGained();

    engine::Injected<IProfile> m_profile;
};
}
