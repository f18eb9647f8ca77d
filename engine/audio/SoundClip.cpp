/*
 * Makes sound clips from JSON descriptions and from encoded sound files. Loading finds only the
 * length and leaves a maker in the clip that produces the samples later. For sound files ReadSound
 * serves both stages: first without a waveform, to check the file and learn its length, then with
 * one, to decode. The loaders register themselves when the program starts.
 */
#include "engine/audio/SoundClip.h"

#include "engine/audio/Synthesizer.h"
#include "engine/base/Log.h"
#include "engine/resources/Fields.h"
#include "engine/resources/Resources.h"

#include <sndfile.h>

namespace engine
{
namespace
{
Owned<Asset> FromDescription(const Json& json, const std::string& file, const std::string&)
{
    FieldContext context(file);
    FieldSource source(json, context, "");
    FieldList fields(source);
    SoundDescription description;
    description.Fields(fields);
    fields.CloseReading();
    try
    {
        // Found while loading, so that a description it rejects with an exception is logged and
        // gives no asset.
        float length = Synthesizer::LengthOf(description);
        // The maker owns a copy of the description, as it runs after this function has returned.
        return MakeOwned<SoundClip>(length, [description] { return Synthesizer::Make(description); });
    }
    catch (const std::exception& error)
    {
        Log::Error(file + ": " + error.what());
        return nullptr;
    }
}

// Sound files

/// Bytes in memory that the library reads as a file.
struct FileBytes
{
    // Only a reference: the string must outlive the reading.
    const std::string& Bytes;
    sf_count_t At = 0;
};

// The position is kept in the FileBytes passed to each call, so clips decoded at the same time can
// share this table.
SF_VIRTUAL_IO fileCalls = {
    .get_filelen = [](void* file) { return sf_count_t(static_cast<FileBytes*>(file)->Bytes.size()); },
    .seek =
        [](sf_count_t offset, int from, void* data) {
            auto& file = *static_cast<FileBytes*>(data);
            sf_count_t start = from == SEEK_SET ? 0 : from == SEEK_CUR ? file.At : sf_count_t(file.Bytes.size());
            // Seeking -10 from the end of 100 bytes gives 90. The clamp keeps At within the bytes,
            // so the count left to read below is never negative.
            return file.At = std::clamp<sf_count_t>(start + offset, 0, sf_count_t(file.Bytes.size()));
        },
    .read =
        [](void* to, sf_count_t count, void* data) {
            auto& file = *static_cast<FileBytes*>(data);
            count = std::min(count, sf_count_t(file.Bytes.size()) - file.At);
            std::memcpy(to, file.Bytes.data() + file.At, size_t(count));
            file.At += count;
            return count;
        },
    .write = nullptr,
    .tell = [](void* file) { return static_cast<FileBytes*>(file)->At; },
};

constexpr sf_count_t mostFrames = Waveform::Longest * 48'000;   // a damaged file may promise years

/// Returns none unless the bytes are a mono or stereo sound file.
std::optional<SF_INFO> ReadSound(const std::string& bytes, Waveform* wave)
{
    FileBytes file{bytes};
    SF_INFO info{};
    SNDFILE* sound = sf_open_virtual(&fileCalls, SFM_READ, &info, &file);
    if (!sound)
        return std::nullopt;
    // Tested before the samples are allocated, since the size comes from the file's own header.
    const bool isGood = info.channels <= 2 && info.frames <= mostFrames;
    if (isGood && wave)
    {
        *wave = {.Rate = info.samplerate, .Channels = info.channels, .Samples = {}};
        wave->Samples.resize(size_t(info.frames * info.channels));
        sf_count_t frames = sf_readf_short(sound, wave->Samples.data(), info.frames);
        // Fewer frames may have been decoded than the header promised; the rest would be silence.
        wave->Samples.resize(size_t(frames * info.channels));
    }
    sf_close(sound);
    return isGood ? std::optional(info) : std::nullopt;
}

Owned<Asset> FromFile(const std::string& bytes, const std::string& file)
{
    std::optional<SF_INFO> info = ReadSound(bytes, nullptr);
    if (!info)
    {
        Log::Error(file + ": no sound that can be read");
        return nullptr;
    }
    // The clip keeps a copy of the encoded bytes, which take less memory than samples when
    // compressed.
    return MakeOwned<SoundClip>(float(double(info->frames) / info->samplerate), [bytes] {
        Waveform wave;
        ReadSound(bytes, &wave);
        return wave;
    });
}

// Initialising this constant runs the registrations, so nobody has to call them.
const bool isRegistered = [] {
    Resources::RegisterKind(".sounds.json", FromDescription);
    for (const char* ending : {".wav", ".ogg", ".flac"})
        Resources::RegisterRawKind(ending, FromFile);
    return true;
}();
}
}
