/*
 * Builds random version 4 GUIDs from the system's entropy, checks the shape of GUIDs, and hashes
 * bytes through OpenSSL. If the entropy or the digest fails, the caller gets an exception and no
 * partial result.
 */
#include "runtime/device/Codes.h"

#include "base/Exception.h"

#include <openssl/evp.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <cctype>

namespace Quarrow::Runtime {

namespace {

unsigned char* BytesOf(std::string& text) {
    return reinterpret_cast<unsigned char*>(text.data());
}

std::string DigestOf(std::string_view bytes, const EVP_MD* algorithm) {
    std::string digest(std::size_t(EVP_MD_size(algorithm)), '\0');
    if (!EVP_Digest(bytes.data(), bytes.size(), BytesOf(digest), nullptr, algorithm, nullptr))
        throw Exception("The system has no such digest");
    return digest;
}

} // namespace

std::string NewGuid() {
    std::string guid = "xxxxxxxx-xxxx-4xxx-yxxx-xxxxxxxxxxxx";
    std::array<unsigned char, 36> random;
    if (getentropy(random.data(), random.size()) != 0)
        throw Exception("The system gives no random numbers");
    // Each position has a random byte of its own. Since 256 is a multiple of 16 and of 4, the
    // remainders favour no digit: a byte of 255 gives "f" for an x and "b" for a y.
    for (std::size_t i = 0; i < guid.size(); ++i)
        if (guid[i] == 'x')
            guid[i] = "0123456789abcdef"[random[i] % 16];
        else if (guid[i] == 'y')
            guid[i] = "89ab"[random[i] % 4];
    return guid;
}

bool IsGuid(std::string_view text) {
    constexpr std::string_view shape = "xxxxxxxx-xxxx-xxxx-xxxx-xxxxxxxxxxxx";
    // A text of another length is unequal at once. The character is unsigned because isxdigit is
    // undefined for negative values.
    return std::ranges::equal(
        text, shape, [](unsigned char c, char place) { return place == 'x' ? std::isxdigit(c) != 0 : c == place; });
}

std::string Sha1(std::string_view bytes) {
    return DigestOf(bytes, EVP_sha1());
}

std::string Md5(std::string_view bytes) {
    return DigestOf(bytes, EVP_md5());
}

} // namespace Quarrow::Runtime
