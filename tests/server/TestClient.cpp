#include "tests/server/TestClient.h"

#include <curl/curl.h>

#include "engine/base/text/Digest.h"
#include "engine/base/text/Url.h"
#include "tests/server/TestBrowser.h"

using engine::Json;

namespace
{

size_t Append(char* data, size_t size, size_t count, void* text)
{
    static_cast<std::string*>(text)->append(data, size * count);
    return size * count;
}

std::string Encode(const TestClient::Fields& fields)
{
    std::string body;
    for (const auto& [name, value] : fields)
        body += (body.empty() ? "" : "&") + engine::EscapeUrl(name) + "=" + engine::EscapeUrl(value);
    return body;
}

std::string HeaderOf(const std::string& headers, const std::string& name)
{
    size_t begin = headers.find("\r\n" + name + ": ");
    if (begin == std::string::npos)
        return "";
    begin += name.size() + 4;
    return headers.substr(begin, headers.find("\r\n", begin) - begin);
}

}

Json TestClient::Ask(const std::string& path, Fields fields)
{
    fields.insert(fields.end(), Common.begin(), Common.end());
    fields.insert(fields.end(), {{"version", "1.0"}, {"device", Device}, {"requestNum", "1"}});
    if (!Token.empty())
        fields.emplace_back("token", Token);

    std::string body = Encode(fields);
    std::string signature = Sign(body);
    Reply reply = Post(path, body, signature);
    if (reply.Status != 200 || reply.Signature != engine::Sha512(m_key + signature + reply.Body))
        return {};
    Json answer = Json::Parse(reply.Body).value_or(Json());
    if (answer.Find("device"))
        Device = answer["device"].Text();
    if (answer.Find("token"))
        Token = answer["token"].Text();
    return answer;
}

Json TestClient::Enter()
{
    Ask("/options/load", {{"SystemInfo", "{}"}});
    return Profile();
}

Json TestClient::Profile()
{
    const Json answer = Ask("/player/save", {{"data", "{}"}, {"timestamp", "0"}, {"lastTimestamp", "0"}});
    return answer["profile"]["data"];
}

int TestClient::StartBattle() { return Ask("/battle/start", {{"roomName", "r"}, {"json", "{}"}})["battleId"].Int(); }

Json TestClient::EndBattle(int battle, const std::string& report)
{
    return Ask("/battle/end", {{"battleId", std::to_string(battle)}, {"json", report}});
}

std::string TestClient::OpenPage(const std::string& path) { return TestBrowser().Open(PageAddress(path)); }

std::string TestClient::SendForm(const std::string& path, const std::string& fields)
{
    TestBrowser browser;
    browser.Open(PageAddress(path));
    return browser.Send(browser.Address(), fields);
}

std::string TestClient::PageAddress(const std::string& path)
{
    return m_url + path + "?token=" + Ask("/player/pageTicket")["ticket"].Text();
}

std::string TestClient::Sign(const std::string& body) const { return engine::Sha512(m_key + body); }

TestClient::Reply TestClient::Post(const std::string& path, const std::string& body, const std::string& signature) const
{
    return Send(path, &body, signature);
}

TestClient::Reply TestClient::Get(const std::string& path) const { return Send(path, nullptr, ""); }

TestClient::Reply TestClient::Send(const std::string& path, const std::string* body, const std::string& signature) const
{
    std::unique_ptr<CURL, void (*)(CURL*)> curl(curl_easy_init(), curl_easy_cleanup);
    std::unique_ptr<curl_slist, void (*)(curl_slist*)> headers(nullptr, curl_slist_free_all);
    for (const auto& [name, value] : {std::pair("X-SIGNATURE: ", signature), {"X-Forwarded-For: ", ForwardedFor}})
        if (!value.empty())
            headers.reset(curl_slist_append(headers.release(), (name + value).c_str()));

    Reply reply;
    std::string received;
    curl_easy_setopt(curl.get(), CURLOPT_URL, (m_url + path).c_str());
    curl_easy_setopt(curl.get(), CURLOPT_PATH_AS_IS, 1L);
    curl_easy_setopt(curl.get(), CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(curl.get(), CURLOPT_TIMEOUT, 120L);
    curl_easy_setopt(curl.get(), CURLOPT_HTTPHEADER, headers.get());
    curl_easy_setopt(curl.get(), CURLOPT_WRITEFUNCTION, Append);
    curl_easy_setopt(curl.get(), CURLOPT_WRITEDATA, &reply.Body);
    curl_easy_setopt(curl.get(), CURLOPT_HEADERFUNCTION, Append);
    curl_easy_setopt(curl.get(), CURLOPT_HEADERDATA, &received);
    if (body)
    {
        curl_easy_setopt(curl.get(), CURLOPT_POSTFIELDSIZE, long(body->size()));
        curl_easy_setopt(curl.get(), CURLOPT_POSTFIELDS, body->c_str());
    }
    if (curl_easy_perform(curl.get()) != CURLE_OK)
        return {};
    long status = 0;
    curl_easy_getinfo(curl.get(), CURLINFO_RESPONSE_CODE, &status);
    reply.Status = int(status);
    reply.Signature = HeaderOf(received, "X-SIGNATURE");
    reply.Type = HeaderOf(received, "Content-Type");
    return reply;
}
