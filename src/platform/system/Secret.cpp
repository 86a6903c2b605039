#include "platform/system/Secret.h"

#include "platform/Exception.h"

#include <QDir>
#include <QFile>
#include <QStandardPaths>
#include <memory>
#include <openssl/evp.h>
#include <openssl/rand.h>

namespace
{
constexpr int KeySize = 32, NonceSize = 12, TagSize = 16; // AES-256 in Galois/counter mode
const QString Mark = QStringLiteral("K1:");

using Cipher = std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)>;

QByteArray RandomBytes(int count)
{
    QByteArray bytes(count, '\0');
    if (RAND_bytes(reinterpret_cast<unsigned char *>(bytes.data()), count) != 1)
        throw Exception(QStringLiteral("No random numbers are available on this computer"));
    return bytes;
}

QByteArray ReadKey(const QString &fileName)
{
    QFile file(fileName);
    return file.open(QIODevice::ReadOnly) ? file.readAll() : QByteArray();
}

// The person's key; it is made when there is none yet.
QByteArray Key(bool make)
{
    const QString folder =
        QStandardPaths::writableLocation(QStandardPaths::GenericConfigLocation) + QStringLiteral("/Korvel");
    const QString fileName = folder + QStringLiteral("/secret.key");
    QByteArray key = ReadKey(fileName);
    if (key.size() == KeySize || !make)
        return key;

    QDir().mkpath(folder);
    QFile file(fileName);
    const auto onlyMine = QFile::ReadOwner | QFile::WriteOwner;
    if (key.isEmpty() && file.open(QIODevice::WriteOnly | QIODevice::NewOnly, onlyMine)) {
        key = RandomBytes(KeySize);
        if (file.write(key) == KeySize && file.flush())
            return key;
        file.remove();
    }
    throw Exception(QStringLiteral("The key for stored passwords could not be saved in %1").arg(fileName));
}

const unsigned char *In(const QByteArray &bytes)
{
    return reinterpret_cast<const unsigned char *>(bytes.constData());
}

unsigned char *Out(QByteArray &bytes)
{
    return reinterpret_cast<unsigned char *>(bytes.data());
}

} // namespace

QString ProtectSecret(const QString &secret)
{
    const QByteArray key = Key(true);
    const QByteArray nonce = RandomBytes(NonceSize);
    const QByteArray plain = secret.toUtf8();
    QByteArray enciphered(plain.size(), '\0');
    QByteArray tag(TagSize, '\0');
    const Cipher cipher(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    int length = 0;
    if (EVP_EncryptInit_ex(cipher.get(), EVP_aes_256_gcm(), nullptr, In(key), In(nonce)) != 1 ||
        EVP_EncryptUpdate(cipher.get(), Out(enciphered), &length, In(plain), int(plain.size())) != 1 ||
        EVP_EncryptFinal_ex(cipher.get(), Out(enciphered) + length, &length) != 1 ||
        EVP_CIPHER_CTX_ctrl(cipher.get(), EVP_CTRL_GCM_GET_TAG, TagSize, tag.data()) != 1)
        throw Exception(QStringLiteral("The password could not be encrypted"));
    return Mark + QString::fromLatin1((nonce + tag + enciphered).toBase64());
}

bool IsProtected(const QString &text)
{
    return text.startsWith(Mark);
}

std::optional<QString> UnprotectSecret(const QString &text)
{
    const QByteArray key = Key(false);
    const QByteArray bytes = QByteArray::fromBase64(text.mid(Mark.size()).toLatin1());
    if (!IsProtected(text) || key.size() != KeySize || bytes.size() < NonceSize + TagSize)
        return {};
    const QByteArray nonce = bytes.left(NonceSize);
    QByteArray tag = bytes.mid(NonceSize, TagSize);
    const QByteArray enciphered = bytes.mid(NonceSize + TagSize);
    QByteArray plain(enciphered.size(), '\0');
    const Cipher cipher(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    int length = 0;
    if (EVP_DecryptInit_ex(cipher.get(), EVP_aes_256_gcm(), nullptr, In(key), In(nonce)) != 1 ||
        EVP_DecryptUpdate(cipher.get(), Out(plain), &length, In(enciphered), int(enciphered.size())) != 1 ||
        EVP_CIPHER_CTX_ctrl(cipher.get(), EVP_CTRL_GCM_SET_TAG, TagSize, tag.data()) != 1 ||
        EVP_DecryptFinal_ex(cipher.get(), Out(plain) + length, &length) != 1)
        return {};
    return QString::fromUtf8(plain);
}

// ---- Digests

// "$", the salt, the digest: it fits into the fields that passwords have always had.
static QString SaltedDigest(const QString &password, const QByteArray &salt)
{
    constexpr int digestSize = 24, rounds = 200'000;
    const QByteArray text = password.toUtf8();
    QByteArray digest(digestSize, '\0');
    if (PKCS5_PBKDF2_HMAC(text.constData(), int(text.size()), In(salt), int(salt.size()), rounds, EVP_sha256(),
                          digestSize, Out(digest)) != 1)
        throw Exception(QStringLiteral("The password could not be encrypted"));
    return u'$' + QString::fromLatin1(salt.toBase64() + digest.toBase64());
}

constexpr int SaltSize = 9, SaltLength = 12;

QString PasswordDigest(const QString &password)
{
    return SaltedDigest(password, RandomBytes(SaltSize));
}

bool MatchesDigest(const QString &password, const QString &digest)
{
    const QByteArray salt = QByteArray::fromBase64(digest.mid(1, SaltLength).toLatin1());
    return digest.startsWith(u'$') && salt.size() == SaltSize && SaltedDigest(password, salt) == digest;
}
