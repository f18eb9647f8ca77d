#pragma once

#include "engine/roomservice/HostLog.h"
#include "server/Exchange.h"
#include "server/GameServer.h"
#include "server/Refusal.h"
#include "server/ServerTime.h"
#include "server/Worker.h"
#include "server/http/HttpListener.h"
#include "server/pages/Pages.h"
#include "server/players/Password.h"
#include "server/requests/Routes.h"

namespace server
{

/// The request dispatcher: it authenticates requests, runs them one at a time and signs the answers.
///
/// It uses three threads. The listener thread answers what needs no database. The clerk thread alone uses Books: it
/// runs the queued requests, commits them as a group and only then sends their answers. The helper thread does slow
/// work without the database: parsing large forms and hashing passwords.
class Desk
{
public:
    explicit Desk(const ServerOptions& options);

    const std::string& Url() const { return m_url; }
    const std::string& PublicUrl() const { return m_books.Url; }

private:
    struct Call;
    using CallRef = std::shared_ptr<Call>;

    void BeginTime();
    void StoreClock();
    void RememberPause(int64_t begin);

    // On the listener's thread, or the helper's
    void Receive(HttpRequest request, HttpListener::Reply reply);
    void Read(const CallRef& call);

    // On the clerk's thread
    void Serve(const CallRef& call);
    void AdvanceTime();
    void FollowClock(int64_t leap);
    void EndWeek();
    HttpAnswer Answer(Call& call);
    HttpAnswer AnswerGame(Call& call);
    HttpAnswer AnswerPage(Call& call);
    HttpAnswer Signed(const Call& call, const engine::Json& answer) const;
    HttpAnswer Failure(const Call& call) const;
    /// Runs one request. If it is refused, rolls back its changes and returns the refusal.
    std::optional<Refusal> Work(Call& call, Exchange& exchange, const std::function<void()>& work);
    void LogRequest(const std::string& host, const std::string& line);
    void HashAndServeAgain(const CallRef& call, const HashNeeded& needed);
    void Idle();
    /// Commits the pending transaction and sends its answers.
    void Commit();

    const ServerOptions& m_options;
    const engine::Json m_settings;
    const std::string& m_key;   // the signing key
    GameContent m_content;
    Database m_store;
    Books m_books;
    Routes m_routes;
    Pages m_pages;
    std::string m_url;
    ServerTime m_time;
    const std::string m_machineMark;   // names the run of the machine in the table of marks
    std::optional<int64_t> m_machineStart;   // as it is stored there
    int64_t m_lead = 0;   // of the clock, as it is stored there
    Throttle m_requestsOfHost{200, 1};
    Throttle m_linesOfHost{600, Hour / 6};   // in the log
    engine::HostLog m_log;

    std::optional<Transaction> m_batch;
    std::chrono::steady_clock::time_point m_batchBegin;
    std::vector<std::pair<CallRef, HttpAnswer>> m_uncommitted;

    // Order matters: the listener is destroyed first, and waits for the answers of the two workers.
    Worker m_clerk{[this] { Idle(); }};
    Worker m_helper;
    HttpListener m_listener;
};

}
