#include "server/http/HttpListener.h"

// The library was built with these; without them its classes are laid out differently.
#define CPPHTTPLIB_OPENSSL_SUPPORT
#define CPPHTTPLIB_ZLIB_SUPPORT
#define CPPHTTPLIB_BROTLI_SUPPORT
#include <httplib.h>

namespace server
{

namespace
{

constexpr size_t LargestBody = 8 << 20;
constexpr int Threads = 4;
constexpr const char* SignatureHeader = "X-SIGNATURE";

void SendFile(const std::filesystem::path& path, const std::string& type, httplib::Response& response)
{
    auto file = std::make_shared<std::ifstream>(path, std::ios::binary);
    std::error_code error;
    size_t size = std::filesystem::file_size(path, error);
    if (!*file || error)
    {
        response.status = 404;
        return;
    }
    response.set_content_provider(size, type, [file](size_t offset, size_t length, httplib::DataSink& sink) {
        std::vector<char> block(std::min<size_t>(length, 1 << 16));
        file->seekg(offset);
        file->read(block.data(), block.size());
        return file->gcount() > 0 && sink.write(block.data(), file->gcount());
    });
}

}

struct HttpListener::Library
{
    httplib::Server Server;
    std::thread Thread;
    Handler Answer;

    void Handle(const httplib::Request& request, httplib::Response& response, std::string body)
    {
        size_t query = request.target.find('?');
        HttpAnswer answer = Answer({
            .Path = request.path,
            .Query = query == std::string::npos ? "" : request.target.substr(query + 1),
            .Signature = request.get_header_value(SignatureHeader),
            .Body = std::move(body),
            .IsPost = request.method == "POST",
        });
        response.status = answer.Status;
        if (!answer.Signature.empty())
            response.set_header(SignatureHeader, answer.Signature);
        if (!answer.File.empty())
            SendFile(answer.File, answer.Type, response);
        else
            response.set_content(std::move(answer.Body), answer.Type);
    }
};

HttpListener::HttpListener(Handler handler) : m_library(std::make_unique<Library>())
{
    Library& library = *m_library;
    library.Answer = std::move(handler);

    library.Server.new_task_queue = [] { return new httplib::ThreadPool(Threads); };
    library.Server.set_payload_max_length(LargestBody);
    library.Server.set_tcp_nodelay(true);
    // A kept connection would hold a thread, and hold up Stop() until it times out.
    library.Server.set_keep_alive_max_count(1);

    library.Server.Get(".*", [&library](const httplib::Request& request, httplib::Response& response) {
        library.Handle(request, response, "");
    });
    // With a content reader the library leaves forms alone: its own form reading ends at 8 KB.
    library.Server.Post(".*",
        [&library](const httplib::Request& request, httplib::Response& response, const httplib::ContentReader& read) {
            std::string body;
            bool complete = read([&body](const char* data, size_t length) {
                body.append(data, length);
                return body.size() <= LargestBody;
            });
            if (complete)
                library.Handle(request, response, std::move(body));
            else if (response.status < 400)
                response.status = 400;
        });
}

HttpListener::~HttpListener() { Stop(); }

int HttpListener::Start(const std::string& address, int port)
{
    httplib::Server& server = m_library->Server;
    if (port == 0)
        port = server.bind_to_any_port(address.c_str());
    else if (!server.bind_to_port(address.c_str(), port))
        port = -1;
    if (port < 0)
        throw std::runtime_error("Can't listen on " + address);

    m_library->Thread = std::thread([&server] { server.listen_after_bind(); });
    // Stop() has no effect on a server that isn't running yet.
    while (!server.is_running())
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    return port;
}

void HttpListener::Stop()
{
    if (!m_library->Thread.joinable())
        return;
    m_library->Server.stop();
    m_library->Thread.join();
}

}
