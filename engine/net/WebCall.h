#pragma once

#include "engine/base/text/Text.h"
#include "engine/base/text/Url.h"

#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <utility>

namespace engine
{
using WebFields = std::vector<std::pair<std::string, std::string>>;   // keep their order and may repeat

struct WebRequest
{
    std::string Method = "GET";
    std::string Url;   // http and https only
    WebFields Headers;
    std::string Body;   // sent unchanged
    std::string SaveTo;   // a file to stream the response body to; its folder is created. It is left only when whole
    int LongestSilence = 10;   // seconds without a byte after which the line counts as dead
    int LongestTime = 120;   // seconds for request and answer, so that none drips in for ever; 0: without a limit
    int64_t LongestBody = 8 << 20;   // bytes after which an answer is refused
};

struct LessInAnyCase
{
    using is_transparent = void;
    bool operator()(std::string_view a, std::string_view b) const { return Lower(a) < Lower(b); }
};
using WebHeaders = std::map<std::string, std::string, LessInAnyCase>;

/// An HTTP request and its response, which arrives between two frames. Routines can await it. Dropping the last copy
/// cancels the request.
class WebCall
{
public:
    WebCall() = default;

    bool IsDone() const;
    /// Empty when an answer came, whatever its status.
    std::string TransportError() const;
    int Status() const;   // -1 without an answer
    std::string Reason() const;   // of the status line
    std::optional<WebHeaders> AnswerHeaders() const;
    std::string Body() const;   // empty when it went into a file
    int64_t Received() const;   // bytes of the body so far

private:
    friend WebCall Send(WebRequest request);
    std::shared_ptr<class WebTransfer> m_transfer;
};

/// Starts a request. Any number may run at once. There is no retry.
WebCall Send(WebRequest request);

/// Names and values as a form's body or an address's query part.
std::string EncodeForm(const WebFields& fields);

/// For the frame loop: advances all transfers and completes the finished calls. Returns how many are still running.
int MoveWebCalls();
}
