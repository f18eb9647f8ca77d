#pragma once

#include <filesystem>
#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <vector>

namespace server
{

constexpr const char* SignatureHeader = "X-SIGNATURE";   // of requests and answers

struct HttpRequest
{
    std::string Path;   // without the query
    std::string Query;
    std::string Signature;   // these two are headers
    std::string Cookies;
    std::string Body;
    std::string Host;   // of the client; empty for this machine
    bool IsPost = false;
};

struct HttpAnswer
{
    int Status = 200;
    std::string Type = "application/json";
    std::string Body;
    std::vector<std::pair<const char*, std::string>> Headers;
    std::filesystem::path File = {};   // sent in place of the body
};

/// The resource limits of the HTTP listener. A client that exceeds one is disconnected.
struct HttpLimits
{
    size_t Connections = 2000;   // at this number, the connection that has waited longest is evicted
    size_t ConnectionsPerHost = 128;   // not counted for this machine, where a proxy may stand for many
    size_t HeaderBytes = 16 << 10;
    size_t BodyBytes = 1 << 20;
    size_t UploadBytes = 8 << 20;   // of a body below "/upload/"
    size_t BufferedBytes = 32 << 20;   // of all bodies and answers together
    double Patience = 20;   // seconds for which a connection may idle, send its request or read its answer
    double SlowestRate = 32 << 10;   // bytes a second: a large request or answer gets that much more time
};

/// Serves HTTP on one thread of its own, which never waits for a client.
class HttpListener
{
public:
    /// Sends the answer. To be called once, from any thread.
    using Reply = std::function<void(HttpAnswer)>;
    /// Runs on the listener's thread, so it must hand slow work to another one.
    using Handler = std::function<void(HttpRequest, Reply)>;

    /// Binds the port, 0 for a free one. Throws when it is taken. A proxy on this machine names its clients in the
    /// header `proxyHeader`; empty without one.
    HttpListener(const std::string& address, int port, const HttpLimits& limits, std::string proxyHeader = "");
    /// Requests that the handler has got are answered first.
    ~HttpListener();

    int Port() const;
    void Start(Handler handler);
    /// Logs what a client does wrong. Only for the handler.
    void Warn(const std::string& host, const std::string& text);

private:
    class Loop;
    std::unique_ptr<Loop> m_loop;
};

}
