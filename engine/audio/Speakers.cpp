/*
 * Plays clips through OpenAL, either on the default device or on a loopback device that renders
 * into a waveform. A caller asks IsReady until it returns true, because that call uploads the
 * buffer that Play looks up. The voice number from Play is the OpenAL source name, which Change,
 * HasEnded and Stop take. Stop only mutes a source and queues it; Update deletes it later. One
 * clock, moved on by Update, times both the fading and the recording.
 */
#include "engine/audio/Speakers.h"

#include "engine/audio/SoundClip.h"
#include "engine/scene/World.h"

#include <AL/alc.h>
#include <AL/alext.h>
#include <AL/efx.h>

#include <future>

namespace engine
{
namespace
{
/// OpenAL only pans and mixes. Hearing already accounts for distance, mixer groups and the Doppler shift.
class OpenAl final : public Speakers
{
public:
    /// With a mix the device is a loopback device.
    OpenAl(ALCdevice* device, ALCcontext* context, Waveform* mix = nullptr)
        : m_device(device),
          m_context(context),
          m_mix(mix)
    {
        // The al calls below act on the current context, so this has to come first.
        alcMakeContextCurrent(m_context);
        // A source's position carries only a direction here, so OpenAL must not attenuate by it.
        alDistanceModel(AL_NONE);
        if (alcIsExtensionPresent(m_device, "ALC_EXT_EFX"))
            LoadFilters();
    }

    ~OpenAl() override
    {
        // The context must not be current when it is destroyed, and it has to go before its
        // device.
        alcMakeContextCurrent(nullptr);
        alcDestroyContext(m_context);   // also stops all sources
        alcCloseDevice(m_device);
    }

    bool IsConnected() const override
    {
        ALCint isConnected = ALC_FALSE;
        alcGetIntegerv(m_device, ALC_CONNECTED, 1, &isConnected);
        return isConnected;
    }

    bool IsReady(const SoundClip& clip) override
    {
        // The first call for a clip creates its entry, which then goes from no future to a valid
        // future to a buffer.
        Recording& recording = m_recordings[clip.Serial()];
        if (recording.buffer)
            return true;
        if (!recording.wave.valid())
            recording.wave = std::async(std::launch::async, clip.Make());
        // Polls without blocking. A recorder skips this and waits in get() below, so its output
        // doesn't depend on how fast the thread is.
        if (!m_mix && recording.wave.wait_for(std::chrono::seconds(0)) != std::future_status::ready)
            return false;
        Waveform wave;   // stays silent when it can't be made
        // get() rethrows what the thread threw. A wave that failed keeps its defaults, and its
        // empty buffer still makes the clip count as ready, so it isn't made again.
        World::Guard("a sound can't be made", &clip, [&] { wave = recording.wave.get(); });
        alGenBuffers(1, &recording.buffer);
        alBufferData(recording.buffer, wave.Channels == 2 ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16, wave.Samples.data(),
            ALsizei(wave.Samples.size() * sizeof(int16_t)), wave.Rate);
        return true;
    }

    int Play(const SoundClip& clip, bool loop, const Hearing& hearing) override
    {
        // Clears older errors, so that the check below sees only whether a source was free.
        alGetError();
        ALuint voice = 0;
        alGenSources(1, &voice);
        if (alGetError() != AL_NO_ERROR)
            return -1;
        alSourcei(voice, AL_SOURCE_RELATIVE, AL_TRUE);
        // The buffer exists only after IsReady has returned true for this clip.
        alSourcei(voice, AL_BUFFER, ALint(m_recordings[clip.Serial()].buffer));
        Change(int(voice), loop, hearing);
        alSourcePlay(voice);
        return int(voice);
    }

    void Change(int voice, bool loop, const Hearing& hearing) override
    {
        ALuint source = ALuint(voice);
        alSourcei(source, AL_LOOPING, loop);
        alSourcef(source, AL_GAIN, hearing.Gain);
        alSourcef(source, AL_PITCH, std::max(0.01f, hearing.Pitch));
        // OpenAL looks along -z: the direction (0, 0, 1) becomes (0, 0, -1), straight ahead.
        alSource3f(source, AL_POSITION, hearing.Direction.x, hearing.Direction.y, -hearing.Direction.z);
        // A shorter direction widens the source: length 1 gives a point, length 0.25 a radius of
        // 0.75. The length must not exceed 1, as a radius can't be negative.
        alSourcef(source, AL_SOURCE_RADIUS, 1 - Length(hearing.Direction));
        if (m_filter)
            Muffle(source, hearing.CutOff);
    }

    bool HasEnded(int voice) const override
    {
        // A failed query leaves this value alone, so an unknown voice counts as ended.
        ALint state = AL_STOPPED;
        alGetSourcei(ALuint(voice), AL_SOURCE_STATE, &state);
        return state == AL_STOPPED;
    }

    void Stop(int voice) override
    {
        // The source plays on silently until Update deletes it. This is also the only way to free
        // a voice that ended by itself. The number must not be used afterwards, since OpenAL may
        // give it to a new source.
        alSourcef(ALuint(voice), AL_GAIN, 0);
        m_fading.push_back({ALuint(voice), m_time + fadeTime});
    }

    void Update(float seconds) override
    {
        m_time += seconds;
        if (m_mix)
            Record();
        // All entries get the same fade time, so the queue is in order of `end` and looking at the
        // front is enough.
        while (!m_fading.empty() && m_fading.front().end < m_time)
        {
            alDeleteSources(1, &m_fading.front().source);
            m_fading.pop_front();
        }
    }

private:
    /// OpenAL smooths volume changes but stops a source with a click, so sources are faded out first.
    static constexpr double fadeTime = 0.1;

    struct Fading
    {
        ALuint source;
        double end;
    };

    struct Recording
    {
        std::future<Waveform> wave;
        ALuint buffer = 0;
    };

    void Record()
    {
        size_t recorded = m_mix->Samples.size();
        // The target comes from the total time, so rounding doesn't add up: 64 frames of 1/64 s
        // give 44100 sample pairs, not 64 * 689 = 44096. Resizing may move the samples, so data()
        // is called after it.
        m_mix->Samples.resize(size_t(m_time * m_mix->Rate) * 2);
        LPALCRENDERSAMPLESSOFT(alcGetProcAddress(m_device, "alcRenderSamplesSOFT"))
        (m_device, m_mix->Samples.data() + recorded, ALCsizei((m_mix->Samples.size() - recorded) / 2));
    }

    void LoadFilters()
    {
        auto generate = LPALGENFILTERS(alGetProcAddress("alGenFilters"));
        m_setFilter = LPALFILTERF(alGetProcAddress("alFilterf"));
        generate(1, &m_filter);
        LPALFILTERI(alGetProcAddress("alFilteri"))(m_filter, AL_FILTER_TYPE, AL_FILTER_LOWPASS);
    }

    /// OpenAL's low-pass filter takes a high-frequency gain. This uses the gain that the cut-off leaves at 6000 Hz.
    void Muffle(ALuint source, float cutOff)
    {
        constexpr float measured = 6000;
        float share = measured / std::max(cutOff, 10.f);
        // This is the response of a second-order Butterworth filter: a cut-off of 6000 Hz gives
        // 0.71, one of 3000 Hz gives 0.24.
        if (cutOff < LowPass::Open)
            m_setFilter(m_filter, AL_LOWPASS_GAINHF, 1 / std::sqrt(1 + share * share * share * share));
        // A source copies the filter's settings when it is attached. One filter can therefore
        // serve all voices, but it must be attached again after each change.
        alSourcei(source, AL_DIRECT_FILTER, cutOff < LowPass::Open ? ALint(m_filter) : AL_FILTER_NULL);
    }

    ALCdevice* m_device;
    ALCcontext* m_context;
    Waveform* m_mix;
    double m_time = 0;
    std::unordered_map<uint64_t, Recording> m_recordings;   // by the clip's number
    std::deque<Fading> m_fading;
    ALuint m_filter = 0;
    LPALFILTERF m_setFilter = nullptr;
};
}

/// Checks for a sound card or sound server. Without one, the audio libraries flood the terminal with errors.
static bool HasSound()
{
    const char* session = std::getenv("XDG_RUNTIME_DIR");
    const std::filesystem::path folder = session ? session : "";
    // The two variables count as soon as they are set, whatever their value.
    return std::filesystem::exists("/dev/snd") || std::getenv("PULSE_SERVER") || std::getenv("ALSOFT_DRIVERS") ||
        (session && (std::filesystem::exists(folder / "pulse") || std::filesystem::exists(folder / "pipewire-0")));
}

std::unique_ptr<Speakers> Speakers::OpenRecorder(Waveform& mix)
{
    mix = {.Rate = 44100, .Channels = 2, .Samples = {}};
    const ALCint format[] = {ALC_FORMAT_CHANNELS_SOFT, ALC_STEREO_SOFT, ALC_FORMAT_TYPE_SOFT, ALC_SHORT_SOFT,
        ALC_FREQUENCY, mix.Rate, ALC_OUTPUT_LIMITER_SOFT, ALC_TRUE, 0};
    auto open = LPALCLOOPBACKOPENDEVICESOFT(alcGetProcAddress(nullptr, "alcLoopbackOpenDeviceSOFT"));
    ALCdevice* device = open ? open(nullptr) : nullptr;
    ALCcontext* context = device ? alcCreateContext(device, format) : nullptr;
    if (!context)
        throw std::runtime_error("the sound library cannot record");
    return std::make_unique<OpenAl>(device, context, &mix);
}

std::unique_ptr<Speakers> Speakers::Open()
{
    ALCdevice* device = HasSound() ? alcOpenDevice(nullptr) : nullptr;
    constexpr ALCint limited[] = {ALC_OUTPUT_LIMITER_SOFT, ALC_TRUE, 0};   // many shots at once must not clip
    ALCcontext* context = device ? alcCreateContext(device, limited) : nullptr;
    if (context)
        return std::make_unique<OpenAl>(device, context);
    // OpenAl takes over the device only together with a context, so without one it is closed here.
    if (device)
        alcCloseDevice(device);
    return nullptr;
}
}
