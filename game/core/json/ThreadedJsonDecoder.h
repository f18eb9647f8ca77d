#pragma once

#include "engine/base/Json.h"
#include "engine/scene/Component.h"

#include <future>

namespace Http
{
/// Parses large texts beside the frames.
class ThreadedJsonDecoder final : public engine::Component
{
public:
    /// Gets the data, or a Null and why the text is no JSON.
    using Callback = std::function<void(const engine::Json& data, const std::string& error)>;

    /// The callback comes in a later frame.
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
