/*
 * Turns bytes into digests, hexadecimal digits and Base64 with the help of OpenSSL. The plain
 * digests share one helper that is told the algorithm, while the keyed one calls HMAC itself; both
 * pass their raw bytes to the hexadecimal writer. A digest that fails throws, whereas undecodable
 * Base64 gives an empty optional.
 */
#include "engine/base/text/Digest.h"

#include <openssl/evp.h>
#include <openssl/hmac.h>

namespace engine
{
namespace
{
std::string Digest(std::string_view bytes, const EVP_MD* kind)
{
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned size = 0;
    if (!EVP_Digest(bytes.data(), bytes.size(), digest, &size, kind, nullptr))
        throw std::runtime_error("a digest can't be made");
    // Just the first `size` bytes are filled: 64 for SHA-512, 16 for MD5.
    return ToHexadecimal({reinterpret_cast<const char*>(digest), size});
}
}

std::string ToHexadecimal(std::string_view bytes)
{
    constexpr char digits[] = "0123456789abcdef";
    std::string text;
    text.reserve(bytes.size() * 2);
    // An unsigned byte keeps the shifted index from being negative: 0xAF gives 10 and 15, hence
    // "af".
    for (unsigned char byte : bytes)
        text += {digits[byte >> 4], digits[byte & 15]};
    return text;
}

std::string Sha512(std::string_view bytes) { return Digest(bytes, EVP_sha512()); }

std::string HmacSha512(std::string_view key, std::string_view bytes)
{
    unsigned char code[EVP_MAX_MD_SIZE];
    unsigned size = 0;
    if (!HMAC(EVP_sha512(), key.data(), int(key.size()), reinterpret_cast<const unsigned char*>(bytes.data()),
            bytes.size(), code, &size))
        throw std::runtime_error("a message can't be authenticated");
    return ToHexadecimal({reinterpret_cast<const char*>(code), size});
}

std::string Md5(std::string_view bytes) { return Digest(bytes, EVP_md5()); }

std::string ToBase64(std::string_view bytes)
{
    std::string text((bytes.size() + 2) / 3 * 4 + 1, '\0');   // OpenSSL appends a terminating zero
    text.resize(size_t(EVP_EncodeBlock(reinterpret_cast<unsigned char*>(text.data()),
        reinterpret_cast<const unsigned char*>(bytes.data()), int(bytes.size()))));
    return text;
}

std::optional<std::string> FromBase64(std::string_view text)
{
    // Four characters decode to three bytes, filling included: "TWE=" gives three, of which the
    // last is cut off at the end.
    std::string bytes(text.size() / 4 * 3, '\0');
    size_t filling = text.ends_with("==") ? 2 : text.ends_with('=') ? 1 : 0;
    // An '=' may stand only in the filling at the end, so "a=bc" is refused.
    bool isWhole = text.size() % 4 == 0 && text.find('=') >= text.size() - filling;
    if (!isWhole ||
        EVP_DecodeBlock(reinterpret_cast<unsigned char*>(bytes.data()),
            reinterpret_cast<const unsigned char*>(text.data()), int(text.size())) != int(bytes.size()))
        return std::nullopt;
    bytes.erase(bytes.size() - filling);
    return bytes;
}
}
