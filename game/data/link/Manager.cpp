/*
 * Gives the rest of the program one place to create requests, start them and open web pages. The
 * single instance holds the server's address and the session token: CreateRequest puts the address
 * before a path, and Response renews the token. The static methods go through Instance, so
 * StepCreate has to run before them. Pages open through Open, which masks secrets in the log and
 * has a fallback for a missing browser.
 */
#include "game/interfaces/data/link/Manager.h"

#include "engine/base/App.h"
#include "engine/base/objects/Class.h"
#include "engine/input/Keyboard.h"
#include "engine/scene/inject/Services.h"
#include "game/core/json/Extract.h"
#include "game/core/log/ILogger.h"
#include "game/core/log/Secrets.h"
#include "game/interfaces/data/GameData.h"
#include "game/interfaces/data/link/Response.h"
#include "game/interfaces/ui/KELEvent.h"
#include "game/interfaces/ui/KELGUI.h"
#include "game/interfaces/ui/MessageBoxType.h"

using namespace engine;

namespace Http
{
namespace
{
Global<Ref<Manager>> instance;
}

Manager& Manager::Instance() { return **instance; }

bool Manager::IsServerOnThisComputer()
{
    // The colon is part of the prefix, so an address without a port doesn't count, nor does a
    // longer host name that begins with localhost.
    const std::string& server = Instance().server;
    return server.starts_with("http://127.0.0.1:") || server.starts_with("http://localhost:");
}

void Manager::StepCreate() { instance = Ref<Manager>(*this); }

Ref<Request> Manager::CreateRequest(const std::string& path)
{
    // Made by the services rather than by New, as a request has injected fields of its own.
    return Here().TheServices().Make<Request>(server + path);
}

void Manager::StartAsyncRequest(
    const Ref<Request>& request, Request::WWWResultCallback success, Request::WWWResultCallback fail)
{
    Instance().RunRoutine(Request::Call(request, std::move(success), std::move(fail)));
}

void Manager::ReportStats(const std::string& location, const std::string& action, const Query& query)
{
    Ref<Request> request = Instance().CreateRequest("/player/log");
    request->Form = {{"location", location}, {"action", action},
        {"timestamp", std::to_string(int64_t(KV::GameData::CurrentTimeStamp()))}};
    // Appended to the fixed fields; Request::Send later adds the common ones behind them.
    request->Form.insert(request->Form.end(), query.begin(), query.end());
    StartAsyncRequest(request);
}

void Manager::ReportException(const std::string& action, const std::exception& exception)
{
    // For a polymorphic type, typeid gives the class of the object thrown, not std::exception.
    std::string source = Class::Of(typeid(exception)).FullName();
    ReportStats("Exception", action, {{"Message", exception.what()}, {"Source", source}, {"StackTrace", ""}});
}

void Manager::OpenURL(const std::string& path)
{
    // Ends in an empty token, to which the ticket is appended. The same address serves without a
    // session, after a failed request and when the answer holds no ticket.
    const std::string address = Instance().server + path + "?token=";
    if (Instance().sessionToken.empty())
        return Open(address);
    StartAsyncRequest(
        Instance().CreateRequest("/player/pageTicket"),
        [address](Response& response) { Open(address + KV::ExtractOrDefault(response.Data(), "ticket", "")); },
        [address](Response&) { Open(address); });   // the page says what to do
}

void Manager::OpenDirectURL(const std::string& url) { Open(url); }

void Manager::Open(const std::string& url)
{
    std::string shown = KV::Secrets::Hidden(url);
    Instance().m_log->Warning("Try to open url: '{0}'", shown);
    Instance().m_log->Log("Opening URL: " + shown);
    App::OpenInBrowser(url, [url] {
        // The message shows the address only up to its question mark, which leaves out the token;
        // without a question mark, find returns npos and substr keeps it whole.
        Clipboard::Write(url);   // whole, since the key in it logs the player in
        KV::KELGUI::Event(KV::KELEvent::MessageBox,
            {KV::MessageBoxType::Notification, "UI_MB_ApplicationErrorTitle",
                KV::KELGUI::Localize("UI_MB_NoBrowser", url.substr(0, url.find('?'))), "UI_OK"});
    });
}
}
