#include "server/Desk.h"

#include "engine/base/Log.h"
#include "server/Settings.h"
#include "server/clans/Tournament.h"
#include "server/http/Digest.h"
#include "server/players/Pictures.h"
#include "server/store/Tables.h"

using namespace engine;

namespace server
{

namespace
{

constexpr std::string_view PicturePath = "/pictures/";

int64_t SystemTime()
{
    return std::chrono::duration_cast<std::chrono::seconds>(std::chrono::system_clock::now().time_since_epoch())
        .count();
}

bool IsThisMachineOnly(const std::string& address)
{
    return address.starts_with("127.") || address == "localhost" || address == "::1";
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

HttpAnswer NotFound() { return {.Status = 404, .Type = "text/plain"}; }

}

Desk::Desk(const ServerOptions& options)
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
    std::lock_guard lock(m_mutex);
    int port = m_listener.Start(options.Address, options.Port);
    m_books.Url = "http://" + options.Address + ":" + std::to_string(port);
}

HttpAnswer Desk::Answer(const HttpRequest& request)
{
    if (request.Path == "/options/photon")
        return {.Body = Json::Object({{"region", "eu"}, {"protocol", 1}}).Write()};
    if (std::optional<std::filesystem::path> bundle = BundleOf(request.Path))
        return LeavesItsFolder(*bundle)
            ? NotFound()
            : HttpAnswer{.Type = "application/octet-stream", .File = m_options.Bundles / *bundle};
    if (request.Path.starts_with(PicturePath))
        return SendPicture(request.Path.substr(PicturePath.size()));

    std::string rest;
    if (Pages::Writer writer = m_pages.Find(request.Path, rest))
        return AnswerPage(request, writer, rest);
    return AnswerGame(request);
}

HttpAnswer Desk::AnswerGame(const HttpRequest& request)
{
    if (!SameSecret(request.Signature, Digest(m_key + request.Body)))
        return {.Status = 403, .Type = "text/plain"};

    Form fields(request.Body);
    std::lock_guard lock(m_mutex);
    Exchange exchange(m_books, fields);
    std::optional<Refusal> refusal = Work(exchange, request.Path, [&] {
        Routes::Handler handler = m_routes.Find(request.Path, exchange.Rest);
        if (!handler)
            Log::Warning("No request is known as " + request.Path);
        Require(handler != nullptr);
        handler(exchange);
    });

    Json answer = refusal ? refusal->Details : std::move(exchange.Answer);
    if (refusal)
    {
        answer.Set("status", 0);
        answer.Set("error", int(refusal->Reason));
    }
    std::string body = answer.Write();
    return {.Body = body, .Signature = Digest(m_key + request.Signature + body)};
}

HttpAnswer Desk::AnswerPage(const HttpRequest& request, Pages::Writer writer, const std::string& rest)
{
    Form fields(request.IsPost ? request.Body : request.Query);
    std::lock_guard lock(m_mutex);
    Exchange exchange(m_books, fields);
    exchange.Rest = rest;
    exchange.IsPost = request.IsPost;
    std::string page;
    std::optional<Refusal> refusal = Work(exchange, request.Path, [&] { page = writer(exchange); });
    return {.Type = "text/html; charset=utf-8", .Body = refusal ? Pages::Refused(refusal->Reason) : std::move(page)};
}

HttpAnswer Desk::SendPicture(const std::string& number)
{
    std::lock_guard lock(m_mutex);
    std::optional<std::string> picture = Pictures::Find(m_books, number);
    return picture ? HttpAnswer{.Type = Pictures::TypeOf(*picture), .Body = std::move(*picture)} : NotFound();
}

std::optional<Refusal> Desk::Work(Exchange& exchange, const std::string& path, const std::function<void()>& work)
{
    auto begin = std::chrono::steady_clock::now();
    m_books.Now = m_options.Clock ? m_options.Clock() : SystemTime();
    std::optional<Refusal> refusal;
    try
    {
        Transaction transaction(m_store);
        EndWeekWhenOver(m_books);
        work();
        exchange.Finish();
        transaction.Commit();
    }
    catch (const Refusal& refused)
    {
        refusal = refused;
    }
    catch (const std::exception&)
    {
        Log::Exception(path);
        refusal = Refusal{Http::Error::INTERNAL_SERVER_ERROR};
    }
    std::chrono::duration<double, std::milli> duration = std::chrono::steady_clock::now() - begin;
    Log::Info(path + " of player " + std::to_string(exchange.PlayerId()) + ", request " +
        exchange.Fields["requestNum"] + ": " + (refusal ? NameOf(refusal->Reason) : "done") + ", " +
        std::to_string(duration.count()).substr(0, 4) + " ms");
    return refusal;
}

}
