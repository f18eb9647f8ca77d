/*
 * Parses JSON in the background and hands the result to a callback from a routine. The routine
 * runs on a single scene component, created on first use and kept across scenes.
 */
#include "game/core/json/ThreadedJsonDecoder.h"

#include "engine/base/Background.h"
#include "engine/base/Global.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace Http
{
ThreadedJsonDecoder& ThreadedJsonDecoder::Instance()
{
    static Global<Ref<ThreadedJsonDecoder>> instance;
    if (!*instance)
    {
        SceneObject& object = MakeObject("ThreadedJsonDecoder");
        object.StayAcrossScenes();
        instance = Ref<ThreadedJsonDecoder>(object.Add<ThreadedJsonDecoder>());
    }
    return **instance;
}

ThreadedJsonDecoder::Decoded ThreadedJsonDecoder::Parse(const std::string& json)
{
    Decoded decoded;
    decoded.data = Json::Parse(json, &decoded.error).value_or(Json());
    return decoded;
}

void ThreadedJsonDecoder::Decode(std::string json, Callback callback)
{
    std::shared_future<Decoded> decoding = RunInBackground([json = std::move(json)] { return Parse(json); });
    Instance().RunRoutine(Deliver(decoding, std::move(callback)));
}

Routine ThreadedJsonDecoder::Deliver(std::shared_future<Decoded> decoding, Callback callback)
{
    // Waiting comes before the first check, so even a finished parse is delivered later. The zero
    // timeout only polls and never blocks the frame.
    do
        co_await RealSeconds(0.1);
    while (decoding.wait_for(std::chrono::seconds(0)) != std::future_status::ready);
    // A shared_future allows get to be called twice; a plain std::future would not.
    callback(decoding.get().data, decoding.get().error);
}
}
