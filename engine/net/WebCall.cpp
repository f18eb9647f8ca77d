/*
 * Runs HTTP transfers side by side on one libcurl multi handle. Send creates a WebTransfer, which
 * sets up its own handle and joins the multi handle, but data moves only while MoveWebCalls runs.
 * During that call libcurl passes the answer to TakeHeader and TakeBody, and End settles the
 * result and the file. Copies of a WebCall share the transfer, and its destructor takes it out of
 * libcurl.
 */
#include "engine/net/WebCall.h"

#include <curl/curl.h>

namespace engine
{
namespace
{
/// The libcurl state that all transfers share. It lives until the last of them is gone.
struct Exchange
{
    CURLM* multi;

    Exchange()
    {
        curl_global_init(CURL_GLOBAL_DEFAULT);
        multi = curl_multi_init();
    }
    ~Exchange() { curl_multi_cleanup(multi); }
    Exchange(const Exchange&) = delete;
};

// Each transfer holds a copy of this pointer, so the multi handle outlives even those that are
// destroyed after the static.
const std::shared_ptr<Exchange>& TheExchange()
{
    static const std::shared_ptr<Exchange> exchange = std::make_shared<Exchange>();
    return exchange;
}
}

/// One running libcurl transfer.
class WebTransfer
{
public:
    explicit WebTransfer(WebRequest request);
    ~WebTransfer();
    WebTransfer(const WebTransfer&) = delete;

    void End(CURLcode result);

    bool isDone = false;
    std::string error;
    int status = -1;
    std::string reason;
    std::optional<WebHeaders> headers;
    std::string body;
    int64_t received = 0;

private:
    // curl_easy_setopt is variadic and converts nothing, so the value must have the very type the
    // option expects, hence 1L and the casts to long.
    template<class T> void Set(CURLoption option, T value) { curl_easy_setopt(m_handle, option, value); }
    bool TakeHeader(std::string_view line);
    bool TakeBody(std::string_view block);
    bool IsShort(int64_t bytes, int64_t most);
    void RemoveFile();

    // Stands before m_handle, so that curl_global_init has run by the time curl_easy_init is
    // called.
    std::shared_ptr<Exchange> m_exchange = TheExchange();
    WebRequest m_request;   // the library reads the body from here
    CURL* m_handle = curl_easy_init();
    curl_slist* m_headerLines = nullptr;
    std::ofstream m_file;
    int64_t m_headerBytes = 0;
};

WebTransfer::WebTransfer(WebRequest request) : m_request(std::move(request))
{
    // MoveWebCalls gets from the handle back to the transfer through this pointer, so the object
    // must stay at its address.
    Set(CURLOPT_PRIVATE, this);
    Set(CURLOPT_URL, m_request.Url.c_str());
    Set(CURLOPT_PROTOCOLS_STR, "http,https");
    Set(CURLOPT_PROXY, "");   // none, whatever http_proxy says: the rooms need a direct connection anyway
    Set(CURLOPT_NOSIGNAL, 1L);
    Set(CURLOPT_CONNECTTIMEOUT, long(m_request.LongestSilence));
    // Together these two end a transfer that stays below one byte a second for LongestSilence
    // seconds.
    Set(CURLOPT_LOW_SPEED_LIMIT, 1L);   // bytes a second
    Set(CURLOPT_LOW_SPEED_TIME, long(m_request.LongestSilence));
    Set(CURLOPT_TIMEOUT, long(m_request.LongestTime));
    if (m_request.Method != "GET")
    {
        // The explicit size lets the body contain zero bytes. POSTFIELDS makes the request a POST,
        // and CUSTOMREQUEST then replaces the method's name.
        Set(CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(m_request.Body.size()));
        Set(CURLOPT_POSTFIELDS, m_request.Body.data());
        Set(CURLOPT_CUSTOMREQUEST, m_request.Method.c_str());
    }

    m_headerLines = curl_slist_append(m_headerLines, "Expect:");   // disables the 100-continue handshake
    for (const auto& [name, value] : m_request.Headers)
        m_headerLines = curl_slist_append(m_headerLines, (name + ": " + value).c_str());
    Set(CURLOPT_HTTPHEADER, m_headerLines);

    Set(CURLOPT_HEADERDATA, this);
    // The plus turns the lambda into the plain function pointer that a C library needs. Returning
    // fewer bytes than were given makes libcurl abort the transfer.
    Set(
        CURLOPT_HEADERFUNCTION, +[](char* data, size_t, size_t size, void* transfer) {
            return static_cast<WebTransfer*>(transfer)->TakeHeader({data, size}) ? size : size_t(0);
        });
    Set(CURLOPT_WRITEDATA, this);
    Set(
        CURLOPT_WRITEFUNCTION, +[](char* data, size_t, size_t size, void* transfer) {
            return static_cast<WebTransfer*>(transfer)->TakeBody({data, size}) ? size : size_t(0);
        });

    if (!m_request.SaveTo.empty())
    {
        std::error_code ignored;   // a failure shows when the file is opened
        std::filesystem::create_directories(std::filesystem::path(m_request.SaveTo).parent_path(), ignored);
        // A failed opening doesn't throw; it leaves the stream in a failed state, which TakeBody
        // and End check.
        m_file.open(m_request.SaveTo, std::ios::binary | std::ios::trunc);
    }
    curl_multi_add_handle(m_exchange->multi, m_handle);
}

WebTransfer::~WebTransfer()
{
    // The handle must leave the multi handle before its cleanup, and the header lines must outlive
    // it because libcurl doesn't copy them.
    curl_multi_remove_handle(m_exchange->multi, m_handle);
    curl_easy_cleanup(m_handle);
    curl_slist_free_all(m_headerLines);
    // Deletes the file of a cancelled transfer. A complete one was closed in End and is therefore
    // kept.
    RemoveFile();
}

/// A status line begins an answer; the header lines follow.
bool WebTransfer::TakeHeader(std::string_view line)
{
    constexpr int64_t mostHeaderBytes = 64 << 10;
    // Counts the lines of all answers in this transfer, interim ones included.
    m_headerBytes += int64_t(line.size());
    if (!IsShort(m_headerBytes, mostHeaderBytes))
        return false;
    line = Trimmed(line);
    if (line.starts_with("HTTP/"))
    {
        // Drops the headers of an earlier answer, such as an interim 1xx one.
        headers.emplace();
        // In "HTTP/1.1 404 Not Found" the spaces are at 8 and 12, so the reason is "Not Found".
        // "HTTP/2 200" has no second space and gives an empty reason.
        size_t code = line.find(' ');
        size_t text = code == std::string_view::npos ? code : line.find(' ', code + 1);
        reason = text == std::string_view::npos ? std::string() : std::string(line.substr(text + 1));
        return true;
    }
    size_t colon = line.find(':');
    // Only the first colon separates, so a value may contain more. Of a repeated name, in whatever
    // case, the last value stays.
    if (headers && colon != std::string_view::npos)
        headers->insert_or_assign(std::string(line.substr(0, colon)), std::string(Trimmed(line.substr(colon + 1))));
    return true;
}

bool WebTransfer::TakeBody(std::string_view block)
{
    // Includes the block that exceeds the limit, though that block isn't stored.
    received += int64_t(block.size());
    if (!IsShort(received, m_request.LongestBody))
        return false;
    if (m_request.SaveTo.empty())
        body += block;
    else
        m_file.write(block.data(), std::streamsize(block.size())).flush();
    return m_request.SaveTo.empty() || m_file;
}

// Exactly the limit is still accepted. The message set here survives End, which takes libcurl's
// text only if there is no error yet.
bool WebTransfer::IsShort(int64_t bytes, int64_t most)
{
    if (bytes > most)
        error = "the answer is too long";
    return bytes <= most;
}

/// Part of a file is of no use, and an endless one would fill the disk.
void WebTransfer::RemoveFile()
{
    if (!m_file.is_open())
        return;
    m_file.close();
    std::error_code ignored;
    std::filesystem::remove(m_request.SaveTo, ignored);
}

void WebTransfer::End(CURLcode result)
{
    isDone = true;
    // A file error comes first, as libcurl would only report that the callback refused data.
    if (!m_request.SaveTo.empty() && !m_file)
        error = "the file " + m_request.SaveTo + " can't be written";
    else if (result != CURLE_OK && error.empty())
        error = curl_easy_strerror(result);
    // Closing also tells RemoveFile that the file is to stay.
    if (error.empty())
        m_file.close();
    else
        RemoveFile();

    // The code is 0 if no answer came, and status then stays -1. A transfer that broke off in the
    // body still has its status.
    long code = 0;
    curl_easy_getinfo(m_handle, CURLINFO_RESPONSE_CODE, &code);
    if (code != 0)
        status = int(code);
}

// A WebCall that was never sent is not done and otherwise reads like one without an answer.
bool WebCall::IsDone() const { return m_transfer && m_transfer->isDone; }
std::string WebCall::TransportError() const { return m_transfer ? m_transfer->error : std::string(); }
int WebCall::Status() const { return m_transfer ? m_transfer->status : -1; }
std::string WebCall::Reason() const { return m_transfer ? m_transfer->reason : std::string(); }
std::optional<WebHeaders> WebCall::AnswerHeaders() const { return m_transfer ? m_transfer->headers : std::nullopt; }
std::string WebCall::Body() const { return m_transfer ? m_transfer->body : std::string(); }
int64_t WebCall::Received() const { return m_transfer ? m_transfer->received : 0; }

WebCall Send(WebRequest request)
{
    WebCall call;
    call.m_transfer = std::make_shared<WebTransfer>(std::move(request));
    return call;
}

// The pairs a, 1 and b, 2 become "a=1&b=2". Order and repeated names are kept.
std::string EncodeForm(const WebFields& fields)
{
    std::string form;
    for (const auto& [name, value] : fields)
        form += (form.empty() ? "" : "&") + EscapeUrl(name) + "=" + EscapeUrl(value);
    return form;
}

int MoveWebCalls()
{
    CURLM* multi = TheExchange()->multi;
    int running = 0;
    // Does what is possible at once and returns without waiting for the network.
    curl_multi_perform(multi, &running);
    int waiting = 0;
    // One step can finish several transfers, so the queue is read until it is empty. Finished
    // handles stay in the multi handle until their WebTransfer is destroyed.
    while (CURLMsg* message = curl_multi_info_read(multi, &waiting))
    {
        WebTransfer* transfer = nullptr;
        curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &transfer);
        transfer->End(message->data.result);
    }
    return running;
}
}
