/*
 * Takes HTTP requests from the listener, runs them against the database and sends the answers.
 * Receive answers bundles and throttled clients itself and wraps the rest in a Call; Read checks
 * the signature and parses the form; Serve brings time and week up to date and runs the request
 * through Answer and Work. Each request has a savepoint inside a shared batch transaction, and its
 * answer waits in m_uncommitted until Commit has written the batch. Since only the clerk touches
 * Books and the batch, work from other threads reaches them through its queue.
 */
#include "server/Desk.h"

#include "engine/base/Log.h"
#include "engine/base/text/Digest.h"
#include "engine/base/text/Printable.h"
#include "engine/base/text/Secret.h"
#include "engine/base/text/Url.h"
#include "server/Settings.h"
#include "server/clans/Tournament.h"
#include "server/players/Pictures.h"
#include "server/store/Tables.h"
#include "server/store/Upkeep.h"

using namespace engine;

namespace server
{

namespace
{

constexpr std::string_view PicturePath = "/pictures/";
constexpr size_t LargeBody = 64 << 10;   // larger bodies are parsed on the helper thread, and only when signed
constexpr size_t MostWaitingHashes = 32;   // of one client
constexpr std::chrono::milliseconds LongestBatch{8};

/// Returns whether only local clients can connect. A server behind a proxy listens locally but serves others.
bool IsThisMachineOnly(const ServerOptions& options)
{
    const std::string& address = options.Address;
    // The result is also the default for SocialIds and TestReceipts, so loosening this test would
    // make a server that others can reach count logins and receipts without proof.
    return options.PublicUrl.empty() && (address.starts_with("127.") || address == "localhost" || address == "::1");
}

/// Extracts the bundle from "/assets/dustline/VERSION/Linux/NAME". The name may contain folders.
std::optional<std::filesystem::path> BundleOf(const std::string& path)
{
    constexpr std::string_view root = "/assets/dustline/", platform = "/Linux/";
    // Whatever lies between the two markers is taken as the version and ignored:
    // "/assets/dustline/7/Linux/maps/a" gives "maps/a". For a path shorter than the root, find
    // starts beyond the end and returns npos.
    size_t name = path.find(platform, root.size());
    if (!path.starts_with(root) || name == std::string::npos)
        return std::nullopt;
    return path.substr(name + platform.size());
}

HttpAnswer Plain(int status) { return {.Status = status, .Type = "text/plain"}; }

/// `folder` is empty for a server without bundles.
HttpAnswer FileIn(const std::filesystem::path& folder, const std::filesystem::path& name)
{
    // With an absolute name, folder / name would be the name alone, and a ".." would climb out of
    // the folder. The comparison is by whole component, so "a..b" passes and "a/../b" doesn't.
    const bool leavesIt = name.is_absolute() || std::ranges::find(name, "..") != name.end();
    if (folder.empty() || leavesIt)
        return Plain(404);
    return {.Type = "application/octet-stream", .File = folder / name};
}

std::filesystem::path CheckedDatabase(const ServerOptions& options)
{
    // Called from the constructor's initializers, so that the check is over before m_store is
    // built from the path.
    CheckDatabase(options.Database, IsThisMachineOnly(options));
    return options.Database;
}

std::string NameOfMachineRun()
{
    std::string name;
    // The kernel makes a new id at each boot. If the file can't be read, the name stays empty.
    std::ifstream("/proc/sys/kernel/random/boot_id") >> name;
    return name;
}

Json ToAnswer(Refusal refusal)
{
    refusal.Details.Set("status", 0);
    refusal.Details.Set("error", int(refusal.Reason));
    return refusal.Details;
}

}

/// The state of a request as it passes between the threads.
struct Desk::Call
{
    HttpRequest Request;
    HttpListener::Reply Reply;
    Form Fields;
    Pages::Writer Page = nullptr;   // of a web page
    std::string Rest;   // of its path
    // Empty on the first run. HashAndServeAgain fills it before it queues the call again, and Work
    // hands it to the Exchange.
    std::optional<std::string> PasswordHash;

    bool IsPicture() const { return Request.Path.starts_with(PicturePath); }
    // Depends on Page, so it holds only after Read has looked up the path; before that, a web page
    // would count as signed.
    bool IsSigned() const { return !Page && !IsPicture(); }
};

// The options are kept by reference and must outlive the Desk. m_key likewise refers into
// m_settings, and m_books into m_content and m_store, so those members must stay declared before
// their users.
Desk::Desk(const ServerOptions& options)
    : m_options(options),
      m_settings(ReadSettings(options.Settings)),
      m_key(m_settings["signingKey"].Text()),
      m_content(options.Content),
      m_store(CheckedDatabase(options)),
      m_books{
          .Content = m_content,
          .Store = m_store,
          .Random = std::mt19937(options.Seed.value_or(std::random_device()())),
          .Country = options.Country,
          .ReadyPlayers = options.ReadyPlayers,
          .SocialIds = options.SocialIds.value_or(IsThisMachineOnly(options)),
          .TestReceipts = options.TestReceipts.value_or(IsThisMachineOnly(options)),
      },
      m_time(options.Clock, options.Elapsed),
      m_machineMark("machine " + (options.MachineRun.empty() ? NameOfMachineRun() : options.MachineRun)),
      m_listener(options.Address, options.Port, options.Limits, options.ProxyHeader)
{
    if (options.Bundles.empty())
        Log::Warning("Without --bundles, clients can't download the game's files from this server");
    if (options.Deathmatch)
        m_content.Options.At("GameData").Set("gameModes", Json::Object({{"Deathmatch", true}}));
    PrepareTables(m_store);
    m_books.Mark = std::to_string(m_store.Number("SELECT value FROM marks WHERE name = 'server'"));
    BeginTime();
    // Port 0 lets the listener take a free port, so the URLs are built from the port it reports
    // and not from the option.
    const int port = m_listener.Port();
    m_url = "http://" + JoinAddress(options.Address, port);
    m_books.Url = options.PublicUrl.empty() ? "http://" + JoinAddress(options.PublicName, port) : options.PublicUrl;
    // For "abc//" the last other character is at 2, which leaves 3 characters. For an empty text
    // npos + 1 wraps to 0, and it stays empty.
    m_books.Url.resize(m_books.Url.find_last_not_of('/') + 1);   // all paths begin with a slash
    // Must come last: from here on requests can arrive on other threads, which use the tables, the
    // time and the URL prepared above.
    m_listener.Start(std::bind_front(&Desk::Receive, this));
}

void Desk::BeginTime()
{
    const int64_t lastUsed = m_store.Number("SELECT max(last_used) FROM sessions");   // stored every few seconds
    m_lead = m_store.Number("SELECT value FROM marks WHERE name = 'clock_lead'");
    // The mark carries the name of the machine's run, so after a reboot none is found,
    // m_machineStart stays empty, and StoreClock writes a new one.
    if (Rows mark = m_store.Query("SELECT value FROM marks WHERE name = ?", m_machineMark); mark.Next())
        m_machineStart = mark.Long(0);
    m_time.Begin(lastUsed, m_lead, m_machineStart);
    m_books.Now = m_time.Now();
    m_books.Calendar = Calendar::OfMachine(m_books.Now);
    RememberPause(lastUsed);
}

/// By these a restarted server knows the time, though the clock is wrong.
void Desk::StoreClock()
{
    constexpr int64_t slight = 10;   // seconds by which the time may be off after a restart
    const int64_t start = m_time.MachineStart(), lead = m_time.Lead();
    // The comparison is with the stored values, not the last ones seen, so a slow drift adds up
    // until it is written: a start stored as 1000 is kept at 1009 and replaced at 1010.
    if (m_machineStart && std::abs(start - *m_machineStart) < slight && std::abs(lead - m_lead) < slight)
        return;
    m_store.Run("DELETE FROM marks WHERE name LIKE 'machine %'");
    m_store.Run(
        "INSERT OR REPLACE INTO marks (name, value) VALUES (?, ?), ('clock_lead', ?)", m_machineMark, start, lead);
    m_machineStart = start;
    m_lead = lead;
}

/// Nobody could pay for his clan since then.
void Desk::RememberPause(int64_t begin)
{
    if (m_books.Now - begin > Day)
        m_store.Run("INSERT OR REPLACE INTO marks (name, value) VALUES ('end_of_pause', ?)", m_books.Now);
}

void Desk::Receive(HttpRequest request, HttpListener::Reply reply)
{
    if (std::optional<std::filesystem::path> bundle = BundleOf(request.Path))
        return reply(FileIn(m_options.Bundles, *bundle));
    if (request.Path == "/options/photon")
        return reply({.Body = Json::Object({{"region", "eu"}, {"protocol", 1}}).Write()});
    // Bundles and the photon options are answered above and use up none of a host's 200 requests a
    // second. An empty host, which is this machine, is exempt.
    if (!request.Host.empty() && !m_requestsOfHost.Allows(request.Host, m_time.Now()))
    {
        m_listener.Warn(request.Host, "sends too many requests");
        return reply(Plain(429));
    }

    auto call = std::make_shared<Call>(std::move(request), std::move(reply));
    if (call->Request.Body.size() > LargeBody)
        m_helper.Add([=, this] { Read(call); }, call->Request.Host);
    else
        Read(call);
}

void Desk::Read(const CallRef& call)
{
    HttpRequest& request = call->Request;
    // The page must be looked up first, as IsSigned depends on it. The signature covers the raw
    // body, so it has to be checked before the body is moved into the form below.
    call->Page = m_pages.Find(request.Path, call->Rest);
    if (call->IsSigned() && !SameSecret(request.Signature, Sha512(m_key + request.Body)))
        return call->Reply(Plain(403));
    if (!call->IsSigned() && request.Body.size() > LargeBody)
        return call->Reply(Plain(413));
    call->Fields = Form(call->Page && !request.IsPost ? request.Query : std::exchange(request.Body, {}));
    m_clerk.Add([=, this] { Serve(call); }, request.Host);
}

void Desk::Serve(const CallRef& call)
try
{
    // Both steps may commit the pending batch and open a transaction of their own, so they come
    // before a new batch begins. WeekEnd starts at 0, which sends the first request through
    // EndWeek to learn the real end.
    AdvanceTime();
    if (m_books.Now >= m_books.WeekEnd)
        EndWeek();
    if (!m_batch)
    {
        m_batch.emplace(m_store);
        m_batchBegin = std::chrono::steady_clock::now();
    }
    m_uncommitted.emplace_back(call, Answer(*call));
    // An answer above 256 KiB ends the batch at once, so that large bodies don't pile up in memory
    // while they wait.
    const bool isLarge = m_uncommitted.back().second.Body.size() > 4 * LargeBody;
    if (isLarge || !m_batch->IsAlive() || std::chrono::steady_clock::now() - m_batchBegin > LongestBatch)
        Commit();
}
catch (const HashNeeded& needed)
{
    // HashNeeded must not derive from std::exception, or Work would turn it into a failure before
    // it gets here. It leaves Answer before anything is added to m_uncommitted, so the call can
    // run again from the start.
    HashAndServeAgain(call, needed);
}
catch (const std::exception&)   // of the database itself
{
    Log::Exception(Printable(call->Request.Path));
    call->Reply(Failure(*call));
}

void Desk::AdvanceTime()
{
    m_books.Now = m_time.Now();
    if (const int64_t leap = m_time.LeapToFollow(); leap > 0)
        FollowClock(leap);
    m_log.Tick(double(m_books.Now));
}

/// Only sessions in use and their battles are taken along, so that nobody is thrown out. All else keeps the moment at
/// which it ends.
void Desk::FollowClock(int64_t leap)
{
    Log::Warning("The server's time follows the clock, and leaps by " + std::to_string(leap) + " s");
    // The waiting answers were made by the old time, so they are finished before it changes.
    Commit();
    const int64_t before = std::exchange(m_books.Now, m_books.Now + leap);
    Transaction transaction(m_store);
    // Both updates choose sessions by the old time. Measured by the new one, a leap of two days
    // would find no session used within the last day.
    m_store.Run("UPDATE battles SET started = started + ? WHERE answer IS NULL AND player IN "
                "(SELECT player FROM sessions WHERE last_used > ?)",
        leap, before - Day);
    m_store.Run("UPDATE sessions SET last_used = last_used + ? WHERE last_used > ?", leap, before - Day);
    RememberPause(before);
    transaction.Commit();
    // Comes after the commit: if the database fails, m_time hasn't followed, and the next
    // AdvanceTime sets Now from it again.
    m_time.Follow(leap);
}

/// Runs in its own transaction, so that a refused request can't roll it back.
void Desk::EndWeek()
{
    Commit();
    Transaction transaction(m_store);
    const int64_t nextEnd = EndWeekWhenOver(m_books);
    transaction.Commit();
    // Set only after the commit, so that a failed end of the week is tried again at the next
    // request.
    m_books.WeekEnd = nextEnd;
}

void Desk::HashAndServeAgain(const CallRef& call, const HashNeeded& needed)
{
    if (m_helper.Waiting(call->Request.Host) >= MostWaitingHashes)
    {
        Log::Warning("Too many passwords wait to be hashed");
        return call->Reply(Failure(*call));
    }
    // The lambda copies `needed`, because the exception ends with the handler in Serve. The hash
    // is made on the helper's thread, and the call then returns to the clerk's queue, so one
    // thread at a time uses it.
    m_helper.Add(
        [=, this] {
            call->PasswordHash = HashPassword(needed.Password, needed.Setting);
            m_clerk.Add([=, this] { Serve(call); }, call->Request.Host);
        },
        call->Request.Host);
}

/// The clock is also looked at while nobody plays.
void Desk::Idle()
try
{
    // Without this, the answers of a batch that no further request closes would keep waiting.
    Commit();
    AdvanceTime();
    StoreClock();
}
catch (const std::exception&)   // of the database
{
    Log::Exception("The server's time can't follow the clock");
}

void Desk::Commit()
{
    if (!m_batch)
        return;
    bool isOnDisk = true;
    try
    {
        m_batch->Commit();
    }
    catch (const std::exception&)
    {
        Log::Exception("The database can't be written");
        isOnDisk = false;
    }
    // The batch ends even when its commit failed. Replies go out only after that, and after a
    // failure each waiting call gets Failure, so that no client is told of changes that were not
    // stored.
    m_batch.reset();
    for (auto& [call, answer] : std::exchange(m_uncommitted, {}))
        call->Reply(isOnDisk ? std::move(answer) : Failure(*call));
}

HttpAnswer Desk::Answer(Call& call)
{
    if (!call.IsPicture())
        return call.Page ? AnswerPage(call) : AnswerGame(call);
    std::optional<std::string> picture = Pictures::Find(m_books, call.Request.Path.substr(PicturePath.size()));
    // Braced initializers are evaluated from left to right, so TypeOf reads the picture before
    // Body takes it.
    return picture ? HttpAnswer{.Type = Pictures::TypeOf(*picture), .Body = std::move(*picture)} : Plain(404);
}

HttpAnswer Desk::AnswerGame(Call& call)
{
    Exchange exchange(m_books, call.Fields);
    std::optional<Refusal> refusal = Work(call, exchange, [&] {
        // The search runs inside Work, so an unknown path becomes a refusal that is logged and
        // signed like others.
        Routes::Handler handler = m_routes.Find(call.Request.Path, exchange.Rest);
        if (!handler)
            throw Refusal{.Why = "there is no such request"};
        handler(exchange);
    });
    Json answer = refusal ? ToAnswer(*refusal) : std::move(exchange.Answer);
    answer.Set("time", m_books.Now);
    return Signed(call, answer);
}

HttpAnswer Desk::AnswerPage(Call& call)
{
    Exchange exchange(m_books, call.Fields);
    exchange.Rest = call.Rest;
    exchange.Browser.emplace(m_books, call.Request.Cookies);
    HttpAnswer answer;
    // Finish runs after the page is made and may still refuse; the made page is then dropped for a
    // refusal page.
    std::optional<Refusal> refusal = Work(call, exchange, [&] { answer = Pages::Answer(exchange, call.Page); });
    return refusal ? Pages::Refused(exchange, refusal->Reason) : std::move(answer);
}

HttpAnswer Desk::Signed(const Call& call, const Json& answer) const
{
    std::string body = answer.Write();
    // Including the request's signature ties the answer to that request. The client must join the
    // three parts in the same order.
    std::string signature = Sha512(m_key + call.Request.Signature + body);
    return {.Body = std::move(body), .Headers = {{SignatureHeader, std::move(signature)}}};
}

HttpAnswer Desk::Failure(const Call& call) const
{
    return call.IsSigned() ? Signed(call, ToAnswer({Http::Error::INTERNAL_SERVER_ERROR})) : Plain(500);
}

std::optional<Refusal> Desk::Work(Call& call, Exchange& exchange, const std::function<void()>& work)
{
    const auto begin = std::chrono::steady_clock::now();
    const std::string path = Printable(call.Request.Path);
    exchange.IsPost = call.Request.IsPost;
    exchange.Host = call.Request.Host;
    exchange.PasswordHash = call.PasswordHash;
    std::optional<Refusal> refusal;
    try
    {
        Require(!call.Fields.HasTooManyFields());
        Savepoint savepoint(m_store);
        work();
        exchange.Finish();
        // An exception from the handler or from Finish skips this, and only this request's changes
        // are rolled back; the others in the batch stay.
        savepoint.Keep();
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
    if (!call.IsSigned() && !exchange.HasPlayer())
        return refusal;   // of a stranger, who could fill the log
    const std::chrono::duration<double, std::milli> duration = std::chrono::steady_clock::now() - begin;
    // The duration is cut to four characters: 3.141593 becomes "3.14", and 1234.5 becomes "1234".
    LogRequest(exchange.Host,
        path + " of player " + std::to_string(exchange.PlayerId()) + ", request " +
            Printable(call.Fields["requestNum"], 12) + ": " + (refusal ? NameOf(refusal->Reason) : "done") +
            (refusal && !refusal->Why.empty() ? ", " + refusal->Why : "") + ", " +
            std::to_string(duration.count()).substr(0, 4) + " ms");
    return refusal;
}

/// A flood must not fill the disk: whoever has had his lines gets one a second.
void Desk::LogRequest(const std::string& host, const std::string& line)
{
    if (host.empty() || m_linesOfHost.Allows(host, m_books.Now))
        Log::Info(line);
    else
        m_log.Warning(host, line);
}

}
