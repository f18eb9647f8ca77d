#pragma once

#include "game/interfaces/data/link/Manager.h"
#include "server/http/HttpListener.h"
#include "tests/server/TestClient.h"

#include <map>
#include <mutex>

/// Stands between the game and its server, counts the posts and loses answers.
class LossyLine
{
public:
    explicit LossyLine(TestClient server) : m_server(std::move(server))
    {
        m_listener.Start(
            [this](server::HttpRequest request, server::HttpListener::Reply reply) { reply(Pass(request)); });
        Http::Manager::Instance().server = Url();
    }

    std::string Url() const { return "http://127.0.0.1:" + std::to_string(m_listener.Port()); }

    /// From now on these requests reach the server without their fields, so it refuses them.
    void Spoil(const std::string& path)
    {
        std::scoped_lock lock(m_mutex);
        m_spoiled = path;
    }

    /// The server still gets these requests. `atLoss` runs on the line's thread, after the server has answered.
    void LoseAnswers(const std::string& path, int count, std::function<void()> atLoss = {})
    {
        std::scoped_lock lock(m_mutex);
        m_atLoss = std::move(atLoss);
        m_toLose[path] = count;
    }

    int Posts(const std::string& path)
    {
        std::scoped_lock lock(m_mutex);
        return m_posts[path];
    }

private:
    server::HttpAnswer Pass(server::HttpRequest request)
    {
        if (std::scoped_lock lock(m_mutex); request.Path == m_spoiled)
            request.Body.clear();
        TestClient::Reply reply =
            request.IsPost ? m_server.Post(request.Path, request.Body, request.Signature) : m_server.Get(request.Path);
        std::scoped_lock lock(m_mutex);
        ++m_posts[request.Path];
        const bool isLost = m_toLose[request.Path]-- > 0;
        if (isLost && m_atLoss)
            m_atLoss();
        if (isLost || reply.Status <= 0)
            return {.Status = 502};
        return {reply.Status, reply.Type, reply.Body, {{server::SignatureHeader, reply.Signature}}};
    }

    TestClient m_server;
    std::mutex m_mutex;
    std::map<std::string, int> m_posts, m_toLose;
    std::function<void()> m_atLoss;
    std::string m_spoiled;
    server::HttpListener m_listener{"127.0.0.1", 0, {}};
};
