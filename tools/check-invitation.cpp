// check-invitation FILE: checks that this game can play on the invitation's server and room service. It prints the
// server's mark, or else one sentence about the problem, and fails.
// check-invitation FILE GUESTS PLAYER: up to version 1.1, a player's data folder in GUESTS was named after the server's
// address and him. Of those whose login the server knows, it prints the one with the most experience, if any.
#include "engine/base/Files.h"
#include "engine/base/StoredJson.h"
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

/// Asks the server for its version and mark, and which of the logins has the most experience there. They are named by
/// their digests, since they may belong to other servers.
Json AskServer(const std::string& url, const std::string& key, const std::vector<std::string>& logins = {})
{
    constexpr int forbidden = 403;
    const std::string body = EncodeForm({{"application", "dustline"}, {"logins", Join(logins, ",")}});
    const std::string signature = Sha512(key + body);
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
    return Json::Parse(call.Body()).value_or(Json());
}

void CheckVersion(const std::string& theirs)
{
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

std::string AddressAsName(std::string url)
{
    url.erase(0, url.find("//") + 2);
    std::ranges::replace_if(
        url, [](unsigned char c) { return !std::isalnum(c); }, '-');
    return url;
}

void Check(const std::string& url, const std::string& key, const std::string& rooms)
{
    const Json server = AskServer(url, key);
    CheckVersion(server["version"].Text());
    CheckRooms(rooms);
    const std::string& mark = server["serverMark"].Text();
    if (mark.empty() || mark.find_first_not_of("0123456789") != std::string::npos)   // it becomes a folder's name
        throw std::runtime_error("The server at " + url + " has no valid mark.");
    std::cout << mark << '\n';
}

/// The address at which the game has played last, which only its log tells.
std::string LastAddress(const std::filesystem::path& folder)
{
    const std::vector<std::string> parts =
        Split(ReadFile(folder / "dustline.log").value_or(""), "Assets Bundles URL: ");
    return parts.size() > 1 ? Split(parts[1], "/assets/").front() : "";
}

/// The player's old folders, by the digests of their logins. The folder of 2-bob is none of bob's, though its name ends
/// like one: it takes the address to tell where the player's name begins.
std::map<std::string, std::filesystem::path> OldFolders(
    const std::string& url, const std::string& guests, const std::string& player)
{
    std::map<std::string, std::filesystem::path> folders;
    const std::string ending = "-" + player;
    for (const auto& folder : std::filesystem::directory_iterator(guests))
    {
        const std::string name = folder.path().filename().string();
        if (name != AddressAsName(url) + ending && name != AddressAsName(LastAddress(folder)) + ending)
            continue;
        const Json preferences = StoredJson::Read(folder.path() / "preferences.json").value_or(Json());
        for (const auto& [key, value] : preferences.Members())
            if (key.find("_GUID") != std::string::npos)
                folders.emplace(Sha512(value.Text()), folder.path());
    }
    return folders;
}

void FindOldFolder(const std::string& url, const std::string& key, const std::string& guests, const std::string& player)
{
    const std::map<std::string, std::filesystem::path> folders = OldFolders(url, guests, player);
    std::vector<std::string> logins;
    for (const auto& [login, folder] : folders)
        logins.push_back(login);
    const auto found = folders.find(AskServer(url, key, logins)["login"].Text());
    if (found != folders.end())
        std::cout << found->second.string() << '\n';
}
}

int main(int argc, char** argv)
try
{
    if (argc != 2 && argc != 4)
        throw std::runtime_error("usage: check-invitation FILE [GUESTS PLAYER]");
    const Json invitation = ReadJsonFile(argv[1]);
    const std::string &url = invitation["server"]["address"].Text(), &key = invitation["signingKey"].Text();
    if (url.empty() || key.empty())
        throw std::runtime_error(std::string(argv[1]) + " is no invitation: the host gets one from ./host.");
    if (argc == 2)
        Check(url, key, invitation["rooms"]["address"].Text());
    else
        FindOldFolder(url, key, argv[2], argv[3]);
    return 0;
}
catch (const std::exception& failure)
{
    std::cerr << failure.what() << '\n';
    return 1;
}
