#include "tests/server/TestBrowser.h"

#include <curl/curl.h>

namespace
{

size_t Append(char* data, size_t size, size_t count, void* text)
{
    static_cast<std::string*>(text)->append(data, size * count);
    return size * count;
}

/// The value of the page's first hidden field of that name, as a field of a form.
std::string HiddenField(const std::string& page, const std::string& name)
{
    const std::string start = "name=\"" + name + "\" value=\"";
    const size_t begin = page.find(start);
    if (begin == std::string::npos)
        return "";
    const size_t value = begin + start.size();
    return name + "=" + page.substr(value, page.find('"', value) - value) + "&";
}

}

TestBrowser::TestBrowser() : m_curl(curl_easy_init(), curl_easy_cleanup)
{
    curl_easy_setopt(m_curl.get(), CURLOPT_COOKIEFILE, "");
    curl_easy_setopt(m_curl.get(), CURLOPT_FOLLOWLOCATION, 1L);
    curl_easy_setopt(m_curl.get(), CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(m_curl.get(), CURLOPT_TIMEOUT, 120L);
    curl_easy_setopt(m_curl.get(), CURLOPT_WRITEFUNCTION, Append);
}

TestBrowser::~TestBrowser() = default;

std::string TestBrowser::Open(const std::string& address)
{
    curl_easy_setopt(m_curl.get(), CURLOPT_URL, address.c_str());
    curl_easy_setopt(m_curl.get(), CURLOPT_HTTPGET, 1L);
    const std::string page = Load();
    const bool sendsItself = page.find("<script>") != std::string::npos;
    return sendsItself ? Post(address.substr(0, address.find('?')), HiddenField(page, "token")) : page;
}

std::string TestBrowser::Send(const std::string& address, const std::string& fields)
{
    const size_t query = std::min(address.find('?'), address.size());
    const std::string site = address.substr(0, address.find("/public/"));
    const std::string pageWithForm = Open(site + "/public/profile/feedback" + address.substr(query));
    return Post(
        address.substr(0, query), HiddenField(pageWithForm, "player") + HiddenField(pageWithForm, "form") + fields);
}

std::string TestBrowser::Post(const std::string& address, const std::string& form)
{
    curl_easy_setopt(m_curl.get(), CURLOPT_URL, address.c_str());
    curl_easy_setopt(m_curl.get(), CURLOPT_COPYPOSTFIELDS, form.c_str());
    return Load();
}

std::string TestBrowser::Address() const
{
    const char* address = nullptr;
    curl_easy_getinfo(m_curl.get(), CURLINFO_EFFECTIVE_URL, &address);
    return address ? address : "";
}

std::string TestBrowser::Load()
{
    std::string page;
    curl_easy_setopt(m_curl.get(), CURLOPT_WRITEDATA, &page);
    curl_easy_perform(m_curl.get());
    return page;
}
