#pragma once

#include "engine/base/text/Digest.h"

/// Whoever is sent a login, a device id, can play as its owner. So ./join looks for the data folder of an invitation by
/// asking the server which of the player's logins it knows, without naming any, and the server proves its answer. All
/// else that a server says of itself can be said by others too.
namespace Http::LoginProof
{
/// Names a login in the question. `address` is that of the server that issued it: a false host could otherwise give his
/// guests logins that he has made at another server, and wait until they play there. It is empty for logins from before
/// version 1.3.
inline std::string NameOf(const std::string& loginDigest, const std::string& address)
{
    return engine::Sha512(loginDigest + address);
}

/// The server's answer to a random text. It counts for one address only, or a false host could pass the question on.
inline std::string Of(const std::string& loginDigest, const std::string& random, const std::string& address)
{
    return engine::HmacSha512(loginDigest, engine::Sha512(random) + address);
}
}
