/*
 * Writes random bytes and SHA-256 digests as hexadecimal text, and throws when the system or the
 * library fails to supply them.
 */
#include "server/Secrets.h"

#include "base/Exception.h"

#include <openssl/sha.h>
#include <unistd.h>

#include <span>
#include <vector>

namespace Quarrow::Local {

namespace {

std::string Hex(std::span<const unsigned char> bytes) {
    constexpr char digits[] = "0123456789abcdef";
    std::string text;
    // The high half comes first: the byte 0xAF becomes "af", so the text is twice as long as the
    // bytes.
    for (const unsigned char byte : bytes)
        text += {digits[byte >> 4], digits[byte & 15]};
    return text;
}

} // namespace

std::string RandomHex(std::size_t bytes) {
    std::vector<unsigned char> random(bytes);
    // getentropy gives at most 256 bytes per call; asking for more ends in the exception.
    if (getentropy(random.data(), bytes) != 0)
        throw Exception("The system gives no random bytes");
    return Hex(random);
}

std::string DigestOf(std::string_view secret) {
    unsigned char digest[SHA256_DIGEST_LENGTH];
    if (!SHA256(reinterpret_cast<const unsigned char*>(secret.data()), secret.size(), digest))
        throw Exception("There is no SHA-256");
    return Hex(digest);
}

} // namespace Quarrow::Local
