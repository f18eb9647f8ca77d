/*
 * Serves HTTP with libmicrohttpd on a single thread, which polls the library's epoll descriptor
 * together with an eventfd. A request is gathered block by block in its Connection, then the
 * connection is suspended while the handler works. The handler's answer may come from another
 * thread: Post queues it under a mutex and wakes the loop, which sends it and resumes the
 * connection. Limits on connections, body sizes, buffered bytes and time are kept by dropping
 * connections, whose entries stay in the map until the library reports them closed.
 */
#include "server/http/HttpListener.h"

#include <fcntl.h>
#include <microhttpd.h>
#include <poll.h>
#include <sys/eventfd.h>
#include <unistd.h>

#include "engine/base/text/Text.h"
#include "engine/base/text/Url.h"
#include "engine/roomservice/HostLog.h"
#include "engine/roomservice/ListeningSocket.h"

using namespace engine;

namespace server
{

namespace
{

using SteadyClock = std::chrono::steady_clock;

// What the loop knows of one client connection, which may carry several requests in turn. The
// stage goes from Idle through Receiving, Working and Sending back to Idle; a request refused by
// its head skips Working. Dropped is final.
struct Connection
{
    enum class Stage
    {
        Idle,
        Receiving,
        Working,   // the handler has the request
        Sending,
        Dropped,
    };

    int Socket = -1;
    std::string Host;
    Stage Now = Stage::Idle;
    SteadyClock::time_point Since = SteadyClock::now();   // of the wait for a request, of its body, or of the sending
    HttpRequest Request;
    size_t Buffered = 0;   // bytes of its body or its answer
    size_t FileBytes = 0;   // of an answer that is sent from disk

    // A working connection is suspended, so the library wouldn't notice that its socket was shut
    // down, and the answer still to come needs its entry in the map.
    bool CanBeDropped() const { return Now != Stage::Working && Now != Stage::Dropped; }
};

std::string HeaderOf(MHD_Connection* handle, const char* name)
{
    const char* value = MHD_lookup_connection_value(handle, MHD_HEADER_KIND, name);
    return value ? value : "";
}

}

/// The event loop around the HTTP library. Everything but Post runs on its thread.
class HttpListener::Loop
{
public:
    Loop(const std::string& address, const HttpLimits& limits, std::string proxyHeader)
        : m_socket(address),
          m_limits(limits),
          m_proxyHeader(std::move(proxyHeader))
    {
    }
    ~Loop();

    int Port() const { return m_socket.Port(); }
    void Start(Handler handler);
    void Warn(const std::string& host, const std::string& text);

private:
    void Run();
    void Wait();
    // A write to the eventfd makes poll return, even if it comes before poll begins.
    void Wake() const { eventfd_write(m_wake, 1); }
    void Post(MHD_Connection* handle, HttpAnswer answer);
    void SendPosted();

    void Opened(MHD_Connection* handle);
    void Closed(MHD_Connection* handle);
    MHD_Result Continue(MHD_Connection* handle, const char* path, std::string_view method, std::string_view block);
    MHD_Result Begin(MHD_Connection* handle, const char* path, std::string_view method);
    MHD_Result Send(MHD_Connection* handle, HttpAnswer answer);
    void Completed(Connection& connection);

    std::string ClientOf(MHD_Connection* handle, const Connection& connection) const;
    size_t LargestBody(const HttpRequest& request) const;
    void SetBuffered(Connection& connection, size_t bytes);
    /// Drops the connection for which `rank` is highest.
    void DropFirst(const std::function<double(const Connection&)>& rank, const char* why);
    void DropLate();
    void Drop(Connection& connection, const char* why);

    ListeningSocket m_socket;
    const HttpLimits m_limits;
    const std::string m_proxyHeader;
    HostLog m_log;
    Handler m_handler;
    MHD_Daemon* m_daemon = nullptr;
    std::unordered_map<MHD_Connection*, Connection> m_connections;
    // The sum of Buffered over the connections. Only SetBuffered changes either, which keeps them
    // equal.
    size_t m_buffered = 0;
    int m_working = 0;   // connections in that stage

    const int m_wake = eventfd(0, EFD_NONBLOCK | EFD_CLOEXEC);
    std::mutex m_mutex;
    std::vector<std::pair<MHD_Connection*, HttpAnswer>> m_posted;   // guarded by the mutex
    // Set by the destructor's thread and read by the loop's, hence atomic.
    std::atomic<bool> m_isEnding = false;
    std::thread m_thread;
};

// Registers the callbacks, starts the daemon without a thread of its own, and then the thread that
// drives it. The handler is stored first, since requests may come in at once.
void HttpListener::Loop::Start(Handler handler)
{
    m_handler = std::move(handler);
    MHD_AccessHandlerCallback onData = [](void* loop, MHD_Connection* handle, const char* path, const char* method,
                                           const char*, const char* data, size_t* size, void**) {
        // Setting the size to 0 tells the library that the whole block has been consumed.
        return static_cast<Loop*>(loop)->Continue(handle, path, method, {data, std::exchange(*size, 0)});
    };
    MHD_NotifyConnectionCallback onConnection = [](void* loop, MHD_Connection* handle, void**, auto change) {
        (static_cast<Loop*>(loop)->*(change == MHD_CONNECTION_NOTIFY_STARTED ? &Loop::Opened : &Loop::Closed))(handle);
    };
    MHD_RequestCompletedCallback onCompleted = [](void* loop, MHD_Connection* handle, void**, auto) {
        static_cast<Loop*>(loop)->Completed(static_cast<Loop*>(loop)->m_connections.at(handle));
    };
    // The library calls this with the raw target before it parses the request, so Query is already
    // set when Begin fills in the rest. "/a?x=1" gives "x=1". The plus sign turns the lambda into
    // a function pointer, which a variadic call needs.
    auto onTarget = +[](void* loop, const char* target, MHD_Connection* handle) -> void* {
        const char* query = target ? std::strchr(target, '?') : nullptr;
        static_cast<Loop*>(loop)->m_connections.at(handle).Request.Query = query ? query + 1 : "";
        return nullptr;
    };

    // Dropped connections count for the library until it closes them. The margin lets new ones in
    // meanwhile, so that Opened can apply the actual limit.
    constexpr unsigned beingDropped = 500;   // connections that the library still counts
    // The library closes the listening socket it is given when it stops, so it gets a duplicate
    // and m_socket keeps its own. The options are variadic and aren't converted, hence the cast to
    // unsigned.
    m_daemon = MHD_start_daemon(MHD_USE_EPOLL | MHD_ALLOW_SUSPEND_RESUME, 0, nullptr, nullptr, onData, this,
        MHD_OPTION_LISTEN_SOCKET, fcntl(m_socket.Descriptor(), F_DUPFD_CLOEXEC, 0),   //
        MHD_OPTION_CONNECTION_LIMIT, unsigned(m_limits.Connections) + beingDropped,   //
        MHD_OPTION_CONNECTION_MEMORY_LIMIT, m_limits.HeaderBytes,   //
        MHD_OPTION_NOTIFY_CONNECTION, onConnection, this,   //
        MHD_OPTION_NOTIFY_COMPLETED, onCompleted, this,   //
        MHD_OPTION_URI_LOG_CALLBACK, onTarget, this, MHD_OPTION_END);
    if (!m_daemon)
        throw std::runtime_error("The HTTP listener can't be started.");
    m_thread = std::thread(&Loop::Run, this);
}

// Ends in a fixed order: the thread first finishes the requests being worked on, and only then is
// the daemon stopped, so that two threads never use it together. Stopping it still calls Completed
// and Closed, which need the members alive. Without a daemon no thread was started.
HttpListener::Loop::~Loop()
{
    m_isEnding = true;
    Wake();
    if (m_daemon)
    {
        m_thread.join();
        MHD_stop_daemon(m_daemon);
    }
    close(m_wake);
}

void HttpListener::Loop::Run()
{
    constexpr std::chrono::milliseconds deadlinePeriod{250};
    auto nextDeadlines = SteadyClock::now();
    // When ending, Continue accepts nothing more, so m_working can only fall. The loop stays until
    // each handler has answered, since their callbacks use this object.
    while (!m_isEnding || m_working > 0)
    {
        Wait();
        SendPosted();
        MHD_run(m_daemon);
        if (SteadyClock::now() < nextDeadlines)
            continue;
        DropLate();
        m_log.Tick(std::chrono::duration<double>(nextDeadlines.time_since_epoch()).count());
        nextDeadlines = SteadyClock::now() + deadlinePeriod;
    }
    MHD_run(m_daemon);   // the last answers leave
}

// Sleeps until a socket is ready, an answer is posted or the library's own timeout is due, but at
// most 250 milliseconds, so that the deadlines are checked in time.
void HttpListener::Loop::Wait()
{
    constexpr MHD_UNSIGNED_LONG_LONG longest = 250;   // milliseconds
    MHD_UNSIGNED_LONG_LONG wait = longest;
    // Leaves the value as it is when the library has no timeout.
    MHD_get_timeout(m_daemon, &wait);
    pollfd sources[] = {{MHD_get_daemon_info(m_daemon, MHD_DAEMON_INFO_EPOLL_FD)->epoll_fd, POLLIN}, {m_wake, POLLIN}};
    poll(sources, std::size(sources), int(std::min(wait, longest)));
    eventfd_t ignored;
    // Resets the eventfd before SendPosted takes the queue. An answer posted in between is either
    // taken at once or wakes the next poll; the other way round its wake-up could be lost.
    eventfd_read(m_wake, &ignored);
}

void HttpListener::Loop::Post(MHD_Connection* handle, HttpAnswer answer)
{
    std::lock_guard lock(m_mutex);
    m_posted.emplace_back(handle, std::move(answer));
    // Only the first answer of a batch has to wake the loop, as SendPosted takes them all. Waking
    // under the mutex ensures that the loop can't take the last answer and end while m_wake is
    // still to be written.
    if (m_posted.size() == 1)
        Wake();
}

void HttpListener::Loop::SendPosted()
{
    std::unique_lock lock(m_mutex);
    // Takes the whole queue, so that handlers can post on while the answers are sent without the
    // lock.
    auto posted = std::exchange(m_posted, {});
    lock.unlock();
    for (auto& [handle, answer] : posted)
    {
        --m_working;
        // The answer must be queued before the connection resumes. Otherwise the library would
        // call Continue again, which refuses a connection in the Working stage.
        Send(handle, std::move(answer));
        MHD_resume_connection(handle);
    }
}

void HttpListener::Loop::Opened(MHD_Connection* handle)
{
    // Runs before the new connection has its entry, so it can't be chosen itself. The negated time
    // ranks the earliest highest: of -100 and -200 the first wins.
    if (m_connections.size() >= m_limits.Connections)
        DropFirst([](const Connection& one) { return -double(one.Since.time_since_epoch().count()); },
            "it has waited longest of too many connections");

    Connection& connection = m_connections[handle];
    // Drop below needs the socket and the host, so both are set first.
    connection.Socket = MHD_get_connection_info(handle, MHD_CONNECTION_INFO_CONNECTION_FD)->connect_fd;
    connection.Host = RemoteHost(*MHD_get_connection_info(handle, MHD_CONNECTION_INFO_CLIENT_ADDRESS)->client_addr);
    auto isOfThisHost = [&](const auto& other) { return other.second.Host == connection.Host; };
    // The new connection is already in the map and counts: with a limit of 10 the eleventh is
    // dropped. An empty host, which stands for this machine, has no such limit.
    if (!connection.Host.empty() &&
        size_t(std::ranges::count_if(m_connections, isOfThisHost)) > m_limits.ConnectionsPerHost)
        Drop(connection, "its host has too many connections");
}

void HttpListener::Loop::Closed(MHD_Connection* handle)
{
    // Takes its bytes out of the total before the entry goes.
    SetBuffered(m_connections.at(handle), 0);
    m_connections.erase(handle);
}

/// Called for a request's head, for each block of its body, and once more at its end.
MHD_Result HttpListener::Loop::Continue(
    MHD_Connection* handle, const char* path, std::string_view method, std::string_view block)
{
    Connection& connection = m_connections.at(handle);
    if (connection.Now == Connection::Stage::Idle && !m_isEnding)
        return Begin(handle, path, method);
    // Reached by dropped connections, and by any when the listener is ending. MHD_NO makes the
    // library close them.
    if (connection.Now != Connection::Stage::Receiving || m_isEnding)
        return MHD_NO;

    std::string& body = connection.Request.Body;
    // Checked for each block too, because a chunked body announces no length that Begin could
    // check.
    if (body.size() + block.size() > LargestBody(connection.Request))
    {
        Drop(connection, "its body is too large");
        return MHD_NO;
    }
    if (!block.empty())
    {
        body += block;
        // May drop this very connection, which clears its request. The next call then ends in
        // MHD_NO.
        SetBuffered(connection, body.size());
        return MHD_YES;
    }

    connection.Now = Connection::Stage::Working;
    ++m_working;
    MHD_suspend_connection(handle);
    // The handler must call the function exactly once. Each call lowers m_working, and without one
    // the connection stays suspended and the destructor waits forever. An answer given before the
    // handler returns is merely queued, so it is sent after this callback. Buffered keeps counting
    // the body until Send replaces it.
    m_handler(std::exchange(connection.Request, {}), [=, this](HttpAnswer answer) { Post(handle, std::move(answer)); });
    return MHD_YES;
}

MHD_Result HttpListener::Loop::Begin(MHD_Connection* handle, const char* path, std::string_view method)
{
    Connection& connection = m_connections.at(handle);
    connection.Now = Connection::Stage::Receiving;
    connection.Since = SteadyClock::now();
    // Adds to the request instead of replacing it, since it holds the query already.
    HttpRequest& request = connection.Request;
    request.Path = path;
    request.Signature = HeaderOf(handle, SignatureHeader);
    request.Cookies = HeaderOf(handle, MHD_HTTP_HEADER_COOKIE);
    request.Host = ClientOf(handle, connection);
    request.IsPost = method == "POST";

    // An answer queued this early spares reading the body.
    if (!request.IsPost && method != "GET" && method != "HEAD")
        return Send(handle, {.Status = MHD_HTTP_METHOD_NOT_ALLOWED, .Type = "text/plain"});
    // LargestBody looks at the path, which is set above. A missing length reads as 0 and passes;
    // one too large for the type becomes the largest number and is refused.
    if (std::strtoull(HeaderOf(handle, "Content-Length").c_str(), nullptr, 10) <= LargestBody(request))
        return MHD_YES;
    Warn(request.Host, "sends a body that is too large, which is refused unread");
    return Send(handle, {.Status = MHD_HTTP_CONTENT_TOO_LARGE, .Type = "text/plain"});
}

// Queues an answer from memory or from a file. It serves both Begin, for refusals, and SendPosted,
// for the handler's answers, and starts the clock of the sending anew.
MHD_Result HttpListener::Loop::Send(MHD_Connection* handle, HttpAnswer answer)
{
    Connection& connection = m_connections.at(handle);
    MHD_Response* response = nullptr;
    if (!answer.File.empty())
    {
        std::error_code error;
        connection.FileBytes = std::filesystem::file_size(answer.File, error);
        const int file = error ? -1 : open(answer.File.c_str(), O_RDONLY | O_CLOEXEC);
        // The second call has no file, so it goes no deeper. It also resets FileBytes, which holds
        // no real size after an error.
        if (file < 0)
            return Send(handle, {.Status = MHD_HTTP_NOT_FOUND, .Type = "text/plain"});
        // The response now owns the descriptor and closes it.
        response = MHD_create_response_from_fd(connection.FileBytes, file);
    }
    else
    {
        connection.FileBytes = 0;
        // Copied, because the answer ends with this function while the sending goes on.
        response = MHD_create_response_from_buffer(answer.Body.size(), answer.Body.data(), MHD_RESPMEM_MUST_COPY);
    }
    MHD_add_response_header(response, "Content-Type", answer.Type.c_str());
    for (const auto& [name, value] : answer.Headers)
        MHD_add_response_header(response, name, value.c_str());
    const MHD_Result result = MHD_queue_response(handle, answer.Status, response);
    // Gives up only this function's reference; the queued response keeps its own.
    MHD_destroy_response(response);

    // The stage changes before SetBuffered, so that a large answer may itself be chosen when the
    // buffers are full.
    connection.Now = Connection::Stage::Sending;
    connection.Since = SteadyClock::now();
    SetBuffered(connection, answer.Body.size());
    return result;
}

void HttpListener::Loop::Completed(Connection& connection)
{
    // A dropped connection must not become Idle, or Continue might begin another request on it.
    if (connection.Now != Connection::Stage::Dropped)
        connection.Now = Connection::Stage::Idle;
    connection.Since = SteadyClock::now();
    connection.Request = {};
    connection.FileBytes = 0;
    SetBuffered(connection, 0);
}

/// The header's last value is the proxy's own. Those before it may come from the client, who can write what he likes.
std::string HttpListener::Loop::ClientOf(MHD_Connection* handle, const Connection& connection) const
{
    // Only a connection from this machine, whose host is empty, can come through the proxy. For
    // others the header is ignored.
    if (!connection.Host.empty() || m_proxyHeader.empty())
        return connection.Host;
    std::pair<const std::string&, std::string> header{m_proxyHeader, ""};
    // A repeated header is reported once for each line, so the last one stays. The library takes a
    // plain function here, hence the pair behind the pointer.
    MHD_KeyValueIterator keepLast = [](void* header, MHD_ValueKind, const char* name, const char* value) {
        auto& [wanted, last] = *static_cast<std::pair<const std::string&, std::string>*>(header);
        if (SameInAnyCase(name, wanted))
            last = value ? value : "";
        return MHD_YES;
    };
    MHD_get_connection_values(handle, MHD_HEADER_KIND, keepLast, &header);
    const std::string& names = header.second;
    // "a, b" gives "b". Without a comma rfind returns npos, and adding 1 makes that 0, which takes
    // the whole text.
    return names.empty() ? "" : RemoteHost(Trimmed(std::string_view(names).substr(names.rfind(',') + 1)));
}

size_t HttpListener::Loop::LargestBody(const HttpRequest& request) const
{
    return request.Path.starts_with("/upload/") ? m_limits.UploadBytes : m_limits.BodyBytes;
}

void HttpListener::Loop::SetBuffered(Connection& connection, size_t bytes)
{
    constexpr size_t harmless = 64 << 10;   // an ordinary request or answer passes even while others fill the buffers
    const bool grows = bytes > connection.Buffered;
    // Unsigned numbers wrap around, so the sum is right for a shrinking buffer too: from 300 to
    // 100 the total falls by 200.
    m_buffered += bytes - std::exchange(connection.Buffered, bytes);
    // Dropping calls SetBuffered again with 0, which doesn't grow and so ends there. With full
    // buffers, a request that grows to 10,000 bytes is spared and the largest other buffer goes;
    // one that grows to 100,000 may be chosen itself.
    if (grows && m_buffered > m_limits.BufferedBytes)
        DropFirst([&](const Connection& one) { return &one == &connection && bytes < harmless ? 0 : one.Buffered; },
            "its buffer is the largest of too many");
}

void HttpListener::Loop::DropFirst(const std::function<double(const Connection&)>& rank, const char* why)
{
    Connection* first = nullptr;
    // A rank of 0 exempts a connection. If none qualifies, nothing is dropped.
    for (auto& [handle, connection] : m_connections)
        if (connection.CanBeDropped() && rank(connection) != 0 && (!first || rank(connection) > rank(*first)))
            first = &connection;
    if (first)
        Drop(*first, why);
}

void HttpListener::Loop::DropLate()
{
    const auto now = SteadyClock::now();
    for (auto& [handle, connection] : m_connections)
    {
        // The time grows with the bytes, so large transfers aren't cut off while they keep the
        // slowest rate. If Patience were 10 seconds and that rate 1,000 bytes a second, an answer
        // of 50,000 bytes would have 60 seconds. Files count here although they take no buffer.
        const double allowed = m_limits.Patience + (connection.Buffered + connection.FileBytes) / m_limits.SlowestRate;
        // Drop leaves the entry in the map, so the iteration stays valid.
        if (connection.CanBeDropped() && std::chrono::duration<double>(now - connection.Since).count() > allowed)
            Drop(connection, connection.Now == Connection::Stage::Idle ? nullptr : "it is too slow");
    }
}

void HttpListener::Loop::Warn(const std::string& host, const std::string& text)
{
    m_log.Warning(host, "HTTP: " + (host.empty() ? "this machine" : host) + " " + text);
}

/// The library closes the connection when it next polls the socket. Idle ones are dropped without a log line.
void HttpListener::Loop::Drop(Connection& connection, const char* why)
{
    if (why)
        Warn(connection.Host, "loses a connection, " + std::string(why));
    // Only shuts the socket down, as the descriptor belongs to the library. Closing it here could
    // free its number for another connection.
    shutdown(connection.Socket, SHUT_RDWR);
    connection.Now = Connection::Stage::Dropped;
    connection.Request = {};
    SetBuffered(connection, 0);
}

HttpListener::HttpListener(const std::string& address, int port, const HttpLimits& limits, std::string proxyHeader)
    : m_loop(std::make_unique<Loop>(JoinAddress(address, port), limits, std::move(proxyHeader)))
{
}

HttpListener::~HttpListener() = default;

int HttpListener::Port() const { return m_loop->Port(); }

void HttpListener::Start(Handler handler) { m_loop->Start(std::move(handler)); }

void HttpListener::Warn(const std::string& host, const std::string& text) { m_loop->Warn(host, text); }

}
