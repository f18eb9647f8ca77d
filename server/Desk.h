#pragma once

#include "server/Exchange.h"
#include "server/GameServer.h"
#include "server/Refusal.h"
#include "server/http/HttpListener.h"
#include "server/pages/Pages.h"
#include "server/requests/Routes.h"

namespace server
{

/// Where requests arrive: checks who sent them, has them worked on one after the other, signs the answers.
class Desk
{
public:
    explicit Desk(const ServerOptions& options);

    const std::string& Url() const { return m_books.Url; }

private:
    HttpAnswer Answer(const HttpRequest& request);
    HttpAnswer AnswerGame(const HttpRequest& request);
    HttpAnswer AnswerPage(const HttpRequest& request, Pages::Writer writer, const std::string& rest);
    HttpAnswer SendPicture(const std::string& number);

    /// Does the work in one transaction, which is on disk when this returns. Returns why it was refused, if it was;
    /// nothing of it is kept then.
    std::optional<Refusal> Work(Exchange& exchange, const std::string& path, const std::function<void()>& work);

    const ServerOptions& m_options;
    const engine::Json m_settings;
    const std::string& m_key;   // what client and server sign with
    GameContent m_content;
    Database m_store;
    Books m_books;
    Routes m_routes;
    Pages m_pages;
    std::mutex m_mutex;   // guards the books
    HttpListener m_listener;   // the last one, so that it ends first
};

}
