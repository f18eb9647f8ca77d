#pragma once

#include <memory>
#include <string>

/// A browser that keeps cookies, follows redirects, and sends by itself the form of a page that asks for it.
class TestBrowser
{
public:
    TestBrowser();
    ~TestBrowser();

    /// These return the text of the page that is shown then.
    std::string Open(const std::string& address);
    /// Sends a form of the page, also one that it doesn't show, with the hidden fields of the player's forms.
    std::string Send(const std::string& address, const std::string& fields);

    std::string Post(const std::string& address, const std::string& form);

    std::string Address() const;   // of the shown page

private:
    std::string Load();

    std::unique_ptr<void, void (*)(void*)> m_curl;
};
