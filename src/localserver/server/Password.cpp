#include "localserver/server/Password.h"

#include "localserver/values/Error.h"

#include <array>
#include <cstdio>
#include <mutex>
#include <openssl/crypto.h>
#include <openssl/evp.h>
#include <openssl/hmac.h>
#include <openssl/rand.h>
#include <set>
#include <vector>

namespace korvelsql
{
namespace
{
using Bytes = std::vector<unsigned char>;

Bytes Random(std::size_t size)
{
    Bytes bytes(size);
    if (RAND_bytes(bytes.data(), static_cast<int>(size)) != 1)
        throw Error(823, "The system gives no random numbers.", 24);
    return bytes;
}

std::string Hex(const Bytes &bytes)
{
    std::string text;
    for (unsigned char byte : bytes) {
        char digits[3];
        std::snprintf(digits, sizeof digits, "%02x", byte);
        text += digits;
    }
    return text;
}

Bytes FromHex(std::string_view text)
{
    Bytes bytes;
    for (std::size_t i = 0; i + 1 < text.size(); i += 2)
        bytes.push_back(static_cast<unsigned char>(std::stoi(std::string(text.substr(i, 2)), nullptr, 16)));
    return bytes;
}

Bytes Scrypt(std::string_view password, const Bytes &salt, int logN, int r, int p)
{
    Bytes digest(32);
    if (EVP_PBE_scrypt(password.data(), password.size(), salt.data(), salt.size(), 1ull << logN, r, p, 256u << 20,
                       digest.data(), digest.size()) != 1)
        throw Error(823, "The password's digest could not be computed.", 24);
    return digest;
}

// What stands for "this password was found to fit this digest": useless outside this process.
std::array<unsigned char, 32> Mark(std::string_view password, const std::string &digest)
{
    static const Bytes key = Random(32);
    std::string text = digest;
    text += '\0';
    text += password;
    std::array<unsigned char, 32> mark{};
    HMAC(EVP_sha256(), key.data(), static_cast<int>(key.size()), reinterpret_cast<const unsigned char *>(text.data()),
         text.size(), mark.data(), nullptr);
    OPENSSL_cleanse(text.data(), text.size());
    return mark;
}

std::mutex marksLock;
std::set<std::array<unsigned char, 32>> marks;

} // namespace

std::string DigestPassword(std::string_view password)
{
    const Bytes salt = Random(16);
    const std::string digest = "scrypt$14$8$1$" + Hex(salt) + "$" + Hex(Scrypt(password, salt, 14, 8, 1));
    const std::lock_guard lock(marksLock);
    marks.insert(Mark(password, digest));
    return digest;
}

bool PasswordFits(std::string_view password, const std::string &digest)
{
    const auto mark = Mark(password, digest);
    {
        const std::lock_guard lock(marksLock);
        if (marks.contains(mark))
            return true;
    }
    int logN = 0, r = 0, p = 0;
    char salt[65] = "", expected[129] = "";
    if (std::sscanf(digest.c_str(), "scrypt$%d$%d$%d$%64[0-9a-f]$%128[0-9a-f]", &logN, &r, &p, salt, expected) != 5)
        return false;
    const Bytes wanted = FromHex(expected), got = Scrypt(password, FromHex(salt), logN, r, p);
    if (wanted.size() != got.size() || CRYPTO_memcmp(wanted.data(), got.data(), got.size()) != 0)
        return false;
    const std::lock_guard lock(marksLock);
    marks.insert(mark);
    return true;
}

} // namespace korvelsql
