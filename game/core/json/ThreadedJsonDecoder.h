#pragma once

#include "engine/base/text/Json.h"
#include "engine/scene/Component.h"

#include <future>

namespace Http
{
/// Parses large JSON texts on a background thread.
class ThreadedJsonDecoder final : public engine::Component
{
public:
    /// Receives the parsed data, or Null and the parser's error.
    using Callback = std::function<void(const engine::Json& data, const std::string& error)>;

    /// Calls the callback on the main thread, in a later frame.
    static void Decode(std::string json, Callback callback);

private:
    struct Decoded
    {
        engine::Json data;
        std::string error;
    };
    static Decoded Parse(const std::string& json);
    static engine::Routine Deliver(std::shared_future<Decoded> decoding, Callback callback);
    static ThreadedJsonDecoder& Instance();
};
}
