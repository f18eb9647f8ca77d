/*
 * Makes secrets from OpenSSL's random bytes and compares two texts in constant time.
 */
#include "server/http/Secret.h"

#include <openssl/crypto.h>
#include <openssl/rand.h>

namespace server
{

namespace
{

std::string Hexadecimal(const unsigned char* bytes, size_t count)
{
    constexpr char digits[] = "0123456789abcdef";
    std::string text;
    text.reserve(count * 2);
    // The high half of a byte comes first: 0x3f becomes "3f". So Secret(16) has 32 digits.
    for (size_t i = 0; i < count; ++i)
        text += {digits[bytes[i] >> 4], digits[bytes[i] & 15]};
    return text;
}

}

std::string Secret(int bytes)
{
    std::vector<unsigned char> random(bytes);
    if (RAND_bytes(random.data(), bytes) != 1)
        throw std::runtime_error("The system gives no random numbers");
    return Hexadecimal(random.data(), random.size());
}

bool SameSecret(std::string_view one, std::string_view other)
{
    // CRYPTO_memcmp reads equally many bytes of both, so the sizes must match first.
    return one.size() == other.size() && CRYPTO_memcmp(one.data(), other.data(), one.size()) == 0;
}

}
