#pragma once

#include "engine/bundles/BundlePacker.h"
#include "engine/net/WebCall.h"

namespace KV
{
/// The download of one file. The old file stays in place until the new one is complete.
class DownloadFileTask
{
public:
    static constexpr int64_t MostBytes = engine::mostBundleBytes;   // of all files of a server together

    DownloadFileTask(std::string uri, std::string file, int64_t size, bool isBundle)
        : m_uri(std::move(uri)),
          m_file(std::move(file)),
          m_size(size),
          m_isBundle(isBundle)
    {
    }

    void Start();
    int Tries() const { return m_tries; }
    const std::string& Uri() const { return m_uri; }
    bool IsBundle() const { return m_isBundle; }
    bool IsDone() const { return m_call.IsDone(); }
    int64_t Downloaded() const { return m_call.Received(); }
    int64_t Size() const { return m_size; }   // 0: unknown

    /// Returns whether the server has answered. While it restarts, a proxy answers with an error.
    static bool HasArrived(const engine::WebCall& call);
    /// Moves the downloaded file into place. Returns false when it is broken or missing.
    bool Finish();
    /// Returns whether this device can store the file at all.
    bool IsWritable() const;
    /// Returns whether the server keeps sending something else.
    bool IsRefused() const { return m_wrongAnswers == mostWrongAnswers; }
    const std::string& File() const { return m_file; }

    double waitForSeconds = 0;   // before the next try

private:
    static constexpr int mostWrongAnswers = 4;

    std::string Part() const { return m_file + ".part"; }

    std::string m_uri;
    std::string m_file;
    int64_t m_size;
    bool m_isBundle;
    int m_tries = 0;
    int m_wrongAnswers = 0;
    engine::WebCall m_call;
};
}
