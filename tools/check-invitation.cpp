// check-invitation FILE GUESTS PLAYER: checks that this game can play on the invitation's server and room service. It
// prints one sentence about a problem, and fails, or else the player's data folder for this server and the settings for
// the game. The folder is the one in GUESTS whose login the server has proven to know, or a new one.
#include "engine/base/Files.h"
#include "engine/base/StoredJson.h"
#include "engine/base/text/Digest.h"
#include "engine/base/text/Json.h"
#include "engine/base/text/Printable.h"
#include "engine/base/text/Secret.h"
#include "engine/net/WebCall.h"
#include "engine/roomservice/TcpLink.h"
#include "game/interfaces/data/link/LoginProof.h"

#include <iostream>

using namespace engine;
namespace fs = std::filesystem;

namespace
{
/// A login in one of the player's data folders.
struct Login
{
    fs::path Folder;
    std::string Server;   // the game's name for it
    std::string Mark;   // of the server that issued it, in version 1.2
    std::string Digest;
};
using Logins = std::multimap<std::string, Login>;   // by the names in the question; a folder may have been copied

Json ReadJsonFile(const std::string& path) { return Json::Parse(ReadFile(path).value_or("")).value_or(Json()); }

void WaitUntil(const std::function<bool()>& isOver)
{
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(10);
    while (!isOver() && std::chrono::steady_clock::now() < end)
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
}

/// Why no server has answered; empty when one has.
std::string Silence(const WebCall& call)
{
    constexpr int badGateway = 502, gatewayTimeout = 504;   // a proxy says so when the server behind it is off
    if (!call.IsDone())
        return "timed out";
    if (call.Status() >= badGateway && call.Status() <= gatewayTimeout)
        return "its proxy says " + std::to_string(call.Status());
    return call.TransportError();
}

/// Asks the server for its version and address, and for a proof that it knows one of the logins, see LoginProof.
Json AskServer(const std::string& url, const std::string& key, const Logins& logins, const std::string& random)
{
    constexpr int forbidden = 403;
    std::vector<std::string> names;
    for (const auto& [name, login] : logins)
        names.push_back(name);
    const std::string body =
        EncodeForm({{"application", "dustline"}, {"logins", Join(names, ",")}, {"random", random}});
    const std::string signature = Sha512(key + body);
    const WebCall call = Send(
        {.Method = "POST", .Url = url + "/options/version", .Headers = {{"X-SIGNATURE", signature}}, .Body = body});
    WaitUntil([] { return MoveWebCalls() == 0; });
    if (const std::string reason = Silence(call); !reason.empty())
        throw std::runtime_error("No server answers at " + url + " (" + reason +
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

/// The address at which the game has played last, which only its log tells.
std::string LastAddress(const fs::path& folder)
{
    const std::vector<std::string> parts =
        Split(ReadFile(folder / "dustline.log").value_or(""), "Assets Bundles URL: ");
    return parts.size() > 1 ? Split(parts[1], "/assets/").front() : "";
}

void AddLogins(const fs::path& folder, Logins& logins)
{
    constexpr std::string_view id = "_GUID";
    const Json preferences = StoredJson::Read(folder / "preferences.json").value_or(Json());
    for (const auto& [key, value] : preferences.Members())
        if (const size_t end = key.find(id); end != std::string::npos)
        {
            const Login login{folder, key.substr(0, end), key.substr(end + id.size()), Sha512(value.Text())};
            const Json address = login.Mark.empty() ? preferences[login.Server + "_LoginAddress"] : Json();
            logins.emplace(Http::LoginProof::NameOf(login.Digest, address.Text()), login);
        }
}

/// Up to version 1.1, a folder was named after the server's address and the player. The folder of 2-bob is none of
/// bob's, though its name ends like one: it takes the address to tell where the player's name begins.
Logins FindLogins(const std::string& url, const fs::path& guests, const std::string& player)
{
    Logins logins;
    std::error_code isMissing;
    for (const auto& entry : fs::directory_iterator(guests, isMissing))
    {
        const std::string name = entry.path().filename(), ending = "-" + player;
        if (name == AddressAsName(url) + ending || name == AddressAsName(LastAddress(entry)) + ending)
            AddLogins(entry, logins);
        AddLogins(entry.path() / player, logins);
    }
    return logins;
}

/// In version 1.2 a folder could hold logins of several servers. The game sends the one whose mark is set.
fs::path FolderOf(const Login& login)
{
    const fs::path file = login.Folder / "preferences.json";
    Json preferences = StoredJson::Read(file).value_or(Json());
    if (preferences[login.Server + "_Mark"].Text() != login.Mark)
    {
        preferences.Set(login.Server + "_Mark", login.Mark);
        if (!StoredJson::Write(file, preferences))
            throw std::runtime_error("Dustline can't write " + file.string() + ".");
    }
    return login.Folder;
}

/// One without a login, which the server would get.
fs::path NewFolder(const std::string& url, const fs::path& guests, const std::string& player, const Logins& logins)
{
    for (int number = 1;; ++number)
    {
        const fs::path folder = guests / (AddressAsName(url) + "." + std::to_string(number)) / player;
        if (std::ranges::none_of(logins, [&](const auto& login) { return login.second.Folder == folder; }))
            return folder;
    }
}
}

int main(int argc, char** argv)
try
{
    if (argc != 4)
        throw std::runtime_error("usage: check-invitation FILE GUESTS PLAYER");
    const Json invitation = ReadJsonFile(argv[1]);
    const std::string &url = invitation["server"]["address"].Text(), &key = invitation["signingKey"].Text();
    if (url.empty() || key.empty())
        throw std::runtime_error(std::string(argv[1]) + " is no invitation: the host gets one from ./host.");

    const Logins logins = FindLogins(url, argv[2], argv[3]);
    const std::string random = Secret(16);
    const Json server = AskServer(url, key, logins, random);
    CheckVersion(server["version"].Text());
    if (server["address"].Text() != url)
        throw std::runtime_error(
            "The server at " + url + " goes by another address: ask the host for its new invitation.");
    CheckRooms(invitation["rooms"]["address"].Text());
    const auto known = std::ranges::find_if(logins, [&](const auto& login) {
        return server["proof"].Text() == Http::LoginProof::Of(login.second.Digest, random, url);
    });
    const fs::path folder = known != logins.end() ? FolderOf(known->second) : NewFolder(url, argv[2], argv[3], logins);
    // Nothing else in the file reaches the game: it would send the login to an address under the key "server.address",
    // and load bundles from a "content.address".
    const Json settings = Json::Object(
        {{"signingKey", key}, {"server", Json::Object({{"address", url}})}, {"rooms", invitation["rooms"]}});
    std::cout << folder.string() << '\n' << settings.Write() << '\n';
    return 0;
}
catch (const std::exception& failure)
{
    constexpr size_t longest = 1000;
    std::cerr << Printable(failure.what(), longest) << '\n';
    return 1;
}
