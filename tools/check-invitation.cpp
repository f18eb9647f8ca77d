// check-invitation FILE: checks that this game can play on the invitation's server and room service. It prints the
// server's name, usable as a folder name, or else one sentence about the problem, and fails.
#include "engine/base/Files.h"
#include "engine/base/text/Digest.h"
#include "engine/base/text/Json.h"
#include "engine/net/WebCall.h"
#include "engine/roomservice/TcpLink.h"

#include <iostream>

using namespace engine;

namespace
{
Json ReadJsonFile(const std::string& path) { return Json::Parse(ReadFile(path).value_or("")).value_or(Json()); }

void WaitUntil(const std::function<bool()>& isOver)
{
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(10);
    while (!isOver() && std::chrono::steady_clock::now() < end)
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
}

void CheckServer(const std::string& url, const std::string& key)
{
    constexpr int forbidden = 403;
    const std::string body = "application=dustline", signature = Sha512(key + body);
    const WebCall call = Send(
        {.Method = "POST", .Url = url + "/options/version", .Headers = {{"X-SIGNATURE", signature}}, .Body = body});
    WaitUntil([] { return MoveWebCalls() == 0; });
    if (!call.IsDone() || !call.TransportError().empty())
        throw std::runtime_error("No server answers at " + url + " (" +
            (call.IsDone() ? call.TransportError() : "timed out") +
            "): ask the host whether it runs and whether this is its address.");
    if (call.Status() == forbidden)
        throw std::runtime_error(
            "The server at " + url + " doesn't accept this invitation's key: ask the host for a new invitation.");
    if (call.AnswerHeaders().value_or(WebHeaders())["X-SIGNATURE"] != Sha512(key + signature + call.Body()))
        throw std::runtime_error("What answers at " + url + " is not the server of this invitation.");

    const std::string theirs = Json::Parse(call.Body()).value_or(Json())["version"].Text();
    const std::string ours = ReadJsonFile("content/project.json")["version"].Text();
    if (theirs != ours)
        throw std::runtime_error(
            "The server runs version " + theirs + " and this game is version " + ours + ": both need the same one.");
}

void CheckRooms(const std::string& address)
{
    Ref<TcpLink> link = New<TcpLink>(address);
    WaitUntil([&] {
        link->Move();
        return link->IsOpen() || link->HasEnded();
    });
    if (!link->IsOpen())
        throw std::runtime_error(
            "The server answers, but its rooms at " + address + " don't: ask the host to open that port.");
}
}

int main(int argc, char** argv)
try
{
    if (argc != 2)
        throw std::runtime_error("usage: check-invitation FILE");
    const Json invitation = ReadJsonFile(argv[1]);
    std::string url = invitation["server"]["address"].Text();
    if (url.empty() || invitation["signingKey"].Text().empty())
        throw std::runtime_error(std::string(argv[1]) + " is no invitation: the host gets one from ./host.");
    CheckServer(url, invitation["signingKey"].Text());
    CheckRooms(invitation["rooms"]["address"].Text());

    url.erase(0, url.find("//") + 2);
    std::ranges::replace_if(
        url, [](unsigned char c) { return !std::isalnum(c); }, '-');
    std::cout << url << '\n';
    return 0;
}
catch (const std::exception& failure)
{
    std::cerr << failure.what() << '\n';
    return 1;
}
