/*
 * Makes random tokens and compares them without showing by the time taken where they differ.
 */
#include "engine/base/text/Secret.h"

#include "engine/base/text/Digest.h"

#include <openssl/crypto.h>
#include <openssl/rand.h>

namespace engine
{
std::string Secret(int bytes)
{
    std::string random(size_t(bytes), '\0');
    if (RAND_bytes(reinterpret_cast<unsigned char*>(random.data()), bytes) != 1)
        throw std::runtime_error("The system gives no random numbers");
    // Each byte becomes two digits, so 16 bytes give 32 characters.
    return ToHexadecimal(random);
}

bool SameSecret(std::string_view one, std::string_view other)
{
    // CRYPTO_memcmp takes one length for both, so the sizes must be equal first.
    return one.size() == other.size() && CRYPTO_memcmp(one.data(), other.data(), one.size()) == 0;
}
}
