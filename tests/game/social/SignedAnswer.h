#pragma once

#include "game/interfaces/data/link/Manager.h"
#include "tests/engine/net/WebServer.h"

/// Answers the first request as a game server with this signing key would. Returns the request.
inline std::string AnswerSigned(WebServer& web, const std::string& key, const std::string& answer)
{
    constexpr std::string_view header = "X-SIGNATURE: ";
    constexpr size_t digits = 128;
    const std::string request = web.Take();
    const std::string signature = request.substr(request.find(header) + header.size(), digits);
    web.Answer(0,
        "HTTP/1.1 200 OK\r\nX-SIGNATURE: " + Http::Manager::ComputeHash(key + signature + answer) +
            "\r\nContent-Length: " + std::to_string(answer.size()) + "\r\n\r\n" + answer);
    return request;
}
