/*
 * Holds what the social networks have in common; m_traits tells them apart. Creation subscribes to
 * the server's options, and the start either reports an error, if there is no library, or joins
 * the interface's messages and calls StartNetwork. Messages from the interface then lead to Login,
 * Logout or a screenshot post. The rest keeps the player and his groups, refreshes his activity
 * when he returns from a group's page, and uploads pictures through the game server.
 */
#include "game/social/hub/SocialNetwork.h"

#include "engine/base/App.h"
#include "engine/base/Log.h"
#include "engine/render/Screen.h"
#include "engine/render/Texture.h"
#include "engine/render/textures/Jpeg.h"
#include "engine/scene/inject/Services.h"
#include "game/core/bus/Message.h"
#include "game/core/log/ILogger.h"
#include "game/core/values/ILevelCalculator.h"
#include "game/interfaces/chat/Player.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/IProfile.h"
#include "game/interfaces/data/link/Manager.h"
#include "game/interfaces/data/link/Response.h"
#include "game/interfaces/multiplayer/Dispatcher.h"
#include "game/interfaces/social/ISocialSettings.h"
#include "game/interfaces/social/SocialNetworkInfo.h"
#include "game/interfaces/social/TypeExternalPlatform.h"
#include "game/interfaces/ui/IUI.h"
#include "game/interfaces/vehicles/ButtonKey.h"
#include "game/social/hub/SocialNetworkGroup.h"

using namespace engine;

namespace KV
{
// Life

void SocialNetwork::StepCreate()
{
    if (HasLibrary())
        Dispatcher::Subscribe(EventId::ServerDataReceived, Bind<&SocialNetwork::OnOptionsLoaded>(this));
}

void SocialNetwork::StepStart()
{
    // Without a library the result is still announced, so whoever waits for the initialization
    // gets an end to it. No messages are subscribed to in that case.
    if (!HasLibrary())
        return m_initializationFinished(*this, SocialInitializationState::Error);
    m_ui->AddSubscriber(*this);
    AddSubscriber(m_ui.TheRef());
    App::FocusGained->Add(Bind<&SocialNetwork::OnFocusGained>(this));
    // Options that arrived before StepCreate subscribed will not raise the event for this object,
    // so the prices are taken from them here, ahead of StartNetwork.
    if (GameData::ServerDataReceived())   // a page may name its portal late
        PopulatePrices(GameData::options->socialPrices);
    StartNetwork();
}

void SocialNetwork::StepDestroy()
{
    Dispatcher::Unsubscribe(EventId::ServerDataReceived, Bind<&SocialNetwork::OnOptionsLoaded>(this));
    if (m_ui)
        m_ui->RemoveSubscriber(*this);
}

void SocialNetwork::OnOptionsLoaded(EventId, const EventInfo&) { PopulatePrices(GameData::options->socialPrices); }

// Messages

void SocialNetwork::Reaction(Message message, Params& parameters)
{
    if (m_traits.hasLoginButtons)
        HearLoginButtons(message, parameters);
    // The message does not name a network, so only the one that is the current social service
    // answers it.
    if (message == Message::PlatformScreenshotPost && &m_socialSettings->GetSocialService() == this)
        ScreenShot(m_traits.screenshotText);
}

void SocialNetwork::HearLoginButtons(Message message, const Params& parameters)
{
    // The login window names the network by a different enum, so the two are compared by name; the
    // enumerators must be spelled alike in both.
    const bool isLoginWindow = message == Message::PlatformLogin &&
        NameOf(PickByValue<TypeExternalPlatform>(parameters)) == NameOf(m_traits.platform);
    const bool isSocialWindow = message == Message::Button &&
        PickByValue<ButtonKey>(parameters) == ButtonKey::SocialLogin &&
        PickByValue<SocialPlatform>(parameters) == m_traits.platform;
    if (!isLoginWindow && !isSocialWindow)
        return;
    // The login window can only log in. The social window's button also carries a flag: true logs
    // in, false logs out.
    const bool logsIn = isLoginWindow || PickByValue<bool>(parameters);
    LogLoginButton(
        isLoginWindow ? PickByValue<TypeExternalPlatform>(parameters) : TypeExternalPlatform::Undefined, logsIn);
    if (logsIn)
        Login();
    else
        Logout();
}

// The description is taken by value because the routine outlives the call that started it.
Routine SocialNetwork::ShareScreenshot(std::string description)
{
    // Waits until the frame is drawn, so that the picture is read from a finished screen.
    co_await AfterDrawing();
    LogScreenshot();
    Post(description, Screen::Picture());
}

void SocialNetwork::LogScreenshot() const { Log::Info("HS: PlatformScreenshotPost: " + NameOf(m_traits.platform)); }

// The player and his groups

Ref<SocialNetworkInfo> SocialNetwork::SocialNetworkInfo() const
{
    return New<KV::SocialNetworkInfo>(m_traits.platform, m_traits.name, m_traits.pictureName);
}

bool SocialNetwork::HasReported(SocialAction action) const
{
    return std::ranges::count(m_profile->SocialActivity(), action) > 0;
}

int SocialNetwork::PlayerLevel() const { return m_profile->LevelCalculator().Level(); }

void SocialNetwork::SetPlayer(std::string firstName, std::string lastName)
{
    // Uid() and AvatarUrl() are read at this moment, so they must already be known when the names
    // are set.
    m_player = New<Tavro::Models::Player>(m_traits.platform, Uid(), firstName, lastName, AvatarUrl());
}

// A network without an entry gives an empty text.
std::string SocialNetwork::GameGroup(const char* network) { return TextIn(GameData::options->socialGroups[network]); }

void SocialNetwork::AddGroup(std::string id, std::string name, std::string pictureName, std::string url, bool isMember)
{
    m_groups.push_back(Here().TheServices().Make<SocialNetworkGroup>(
        SocialNetworkGroupInfo{id, name, pictureName, url}, isMember, Ref<ISocialService>(*this)));
}

void SocialNetwork::OpenGroupPage(const std::string& url)
{
    // OnFocusGained reads this mark when the player comes back from the page.
    m_isAppPageOpened = true;
    Http::Manager::OpenDirectURL(url);
}

void SocialNetwork::OnFocusGained()
{
    m_logger->Verbose("[{0}] focus gained, isAppPageOpened: {1}", m_traits.platform, m_isAppPageOpened);
    // The mark is cleared as it is read, so one visit causes one update, however often the game
    // regains focus afterwards.
    if (std::exchange(m_isAppPageOpened, false))
        UpdateSocialActivity();
}

// Posting

void SocialNetwork::LeaveFullScreen()
{
    constexpr PixelSize windowSize{960, 600};
    // A game already in a window keeps the size it has.
    if (!Screen::IsFullScreen())
        return;
    Screen::SetFullScreen(false);
    Screen::SetSize(windowSize);
}

// Returns at once; the caller waits on the reply, which is filled on every path, so that the wait
// can end.
Reply<SocialNetwork::UploadAnswer> SocialNetwork::UploadToGameServer(
    const char* path, WebFields form, const std::string& png)
{
    Reply<UploadAnswer> reply;
    Ref<Texture> picture = Texture::Decode(png);
    if (!picture)
    {
        // A picture that cannot be decoded is answered with an empty result, and no request is
        // sent.
        reply.Receiver()({});
        return reply;
    }
    Ref<Http::Request> request = Http::Manager::Instance().CreateRequest(path);
    request->Form = std::move(form);
    // The PNG goes out as a JPEG in Base64, after the caller's own fields.
    request->Form.emplace_back("image", ToBase64(EncodeJpeg(*picture)));
    // Serves success and failure alike: an error leaves the data empty but passes the text on. It
    // shares the reply's value, so it does not depend on the local reply, which is gone by then.
    auto finish = [receive = reply.Receiver()](Http::Response& answer) {
        receive({answer.HaveErrors ? Json() : answer.Data(), answer.text});
    };
    Http::Manager::StartAsyncRequest(request, finish, finish);
    return reply;
}
}
