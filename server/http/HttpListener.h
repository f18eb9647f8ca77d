#pragma once

#include <filesystem>
#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace server
{

struct HttpRequest
{
    std::string Path;   // without the query
    std::string Query;
    std::string Signature;   // header X-SIGNATURE
    std::string Body;
    bool IsPost = false;
};

struct HttpAnswer
{
    int Status = 200;
    std::string Type = "application/json";
    std::string Body;
    std::string Signature;   // left out when empty
    std::filesystem::path File = {};   // sent in place of the body
};

/// Listens on a port and hands requests over, several at once, each on a thread of the listener's own.
class HttpListener
{
public:
    using Handler = std::function<HttpAnswer(const HttpRequest&)>;

    explicit HttpListener(Handler handler);
    ~HttpListener();

    /// Returns the port; 0 asks for a free one. Throws when the address is taken.
    int Start(const std::string& address, int port);
    /// Requests that have begun are answered first.
    void Stop();

private:
    struct Library;
    std::unique_ptr<Library> m_library;
};

}
