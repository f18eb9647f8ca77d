#include "server/GameServer.h"

#include "engine/base/Log.h"
#include "server/Exchange.h"
#include "server/Refusal.h"
#include "server/Settings.h"
#include "server/http/Digest.h"
#include "server/http/HttpListener.h"
#include "server/requests/Routes.h"
#include "server/store/Tables.h"

using namespace engine;

namespace server
{

namespace
{

int64_t SystemTime()
{
    return std::chrono::duration_cast<std::chrono::seconds>(std::chrono::system_clock::now().time_since_epoch())
        .count();
}

bool IsThisMachineOnly(const std::string& address)
{
    return address.starts_with("127.") || address == "localhost" || address == "::1";
}

HttpAnswer PlainAnswer(int status, std::string text = "")
{
    return {.Status = status, .Type = "text/plain", .Body = std::move(text)};
}

/// "/assets/dustline/", any version, "/Linux/" and the name of a bundle, which may have folders.
std::optional<std::filesystem::path> BundleOf(const std::string& path)
{
    constexpr std::string_view root = "/assets/dustline/", platform = "/Linux/";
    size_t name = path.find(platform, root.size());
    if (!path.starts_with(root) || name == std::string::npos)
        return std::nullopt;
    return path.substr(name + platform.size());
}

bool LeavesItsFolder(const std::filesystem::path& name)
{
    return name.is_absolute() || std::ranges::find(name, "..") != name.end();
}

Json Refused(Http::Error reason) { return Json::Object({{"status", 0}, {"error", int(reason)}}); }

}

/// Where requests arrive: checks who sent them, has them worked on one after the other, signs the answers.
class GameServer::Desk
{
public:
    explicit Desk(const ServerOptions& options)
        : m_options(options),
          m_settings(ReadSettings(options.Settings)),
          m_key(m_settings["signingKey"].Text()),
          m_content(options.Content),
          m_store(options.Database),
          m_books{
              .Content = m_content,
              .Store = m_store,
              .Country = options.Country,
              .ReadyPlayers = options.ReadyPlayers,
              .SocialIds = options.SocialIds.value_or(IsThisMachineOnly(options.Address)),
          },
          m_listener([this](const HttpRequest& request) { return Answer(request); })
    {
        PrepareTables(m_store);
        for (auto add : {AddStartRequests, AddSaveRequests, AddBattleRequests, AddProfileRequests, AddRatingRequests,
                 AddVehicleRequests, AddItemRequests, AddBankRequests, AddProductionRequests, AddAccountRequests,
                 AddSocialRequests})
            add(m_routes);
        int port = m_listener.Start(options.Address, options.Port);
        m_books.Url = "http://" + options.Address + ":" + std::to_string(port);
    }

    const std::string& Url() const { return m_books.Url; }

private:
    HttpAnswer Answer(const HttpRequest& request)
    {
        if (request.Path == "/options/photon")
            return {.Body = Json::Object({{"region", "eu"}, {"protocol", 1}}).Write()};
        if (std::optional<std::filesystem::path> bundle = BundleOf(request.Path))
            return LeavesItsFolder(*bundle)
                ? PlainAnswer(404)
                : HttpAnswer{.Type = "application/octet-stream", .File = m_options.Bundles / *bundle};
        if (!SameSecret(request.Signature, Digest(m_key + request.Body)))
            return PlainAnswer(403);

        std::string body = Work(request.Path, Form(request.Body)).Write();
        return {.Body = body, .Signature = Digest(m_key + request.Signature + body)};
    }

    /// Each request is one transaction, and is answered when it is on disk.
    Json Work(const std::string& path, const Form& fields)
    {
        std::lock_guard lock(m_mutex);
        auto begin = std::chrono::steady_clock::now();
        m_books.Now = m_options.Clock ? m_options.Clock() : SystemTime();
        Exchange exchange(m_books, fields);
        std::string result = "done";
        Json answer;
        try
        {
            Transaction transaction(m_store);
            Routes::Handler handler = m_routes.Find(path, exchange.Rest);
            if (!handler)
                Log::Warning("No request is known as " + path);
            Require(handler != nullptr);
            handler(exchange);
            exchange.Finish();
            transaction.Commit();
            answer = std::move(exchange.Answer);
        }
        catch (const Refusal& refusal)
        {
            result = NameOf(refusal.Reason);
            answer = Refused(refusal.Reason);
        }
        catch (const std::exception& exception)
        {
            result = "failed";
            Log::Exception(path);
            answer = Refused(Http::Error::INTERNAL_SERVER_ERROR);
        }
        std::chrono::duration<double, std::milli> duration = std::chrono::steady_clock::now() - begin;
        Log::Info(path + " of player " + std::to_string(exchange.PlayerId()) + ", request " + fields["requestNum"] +
            ": " + result + ", " + std::to_string(duration.count()).substr(0, 4) + " ms");
        return answer;
    }

    const ServerOptions& m_options;
    const Json m_settings;
    const std::string& m_key;
    GameContent m_content;
    Database m_store;
    Books m_books;
    Routes m_routes;
    std::mutex m_mutex;
    HttpListener m_listener;   // the last one, so that it ends first
};

GameServer::GameServer(ServerOptions options) : m_options(std::move(options)) {}

GameServer::~GameServer() = default;

void GameServer::Start()
{
    m_desk = std::make_unique<Desk>(m_options);
    Log::Info("The game server answers at " + Url());
}

void GameServer::Stop() { m_desk.reset(); }

std::string GameServer::Url() const { return m_desk ? m_desk->Url() : ""; }

}
