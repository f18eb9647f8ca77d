#pragma once

#include "game/interfaces/data/link/Manager.h"
#include "tests/engine/net/WebServer.h"

/// Returns the HTTP answer that a game server with this signing key would give to the request.
inline std::string SignedAnswer(
    const std::string& key, const std::string& request, const std::string& body, const std::string& status = "200 OK")
{
    constexpr std::string_view header = "X-SIGNATURE: ";
    constexpr size_t digits = 128;
    const std::string signature = request.substr(request.find(header) + header.size(), digits);
    return "HTTP/1.1 " + status + "\r\nX-SIGNATURE: " + Http::Manager::ComputeHash(key + signature + body) +
        "\r\nContent-Length: " + std::to_string(body.size()) + "\r\n\r\n" + body;
}

/// Answers the first request like that. Returns the request.
inline std::string AnswerSigned(WebServer& web, const std::string& key, const std::string& body)
{
    const std::string request = web.Take();
    web.Answer(0, SignedAnswer(key, request, body));
    return request;
}
