#include "foundation/user/LockHandles.h"

#include "platform/Exception.h"

#include <algorithm>

TLockHandleInfoList LockList;

namespace
{
std::uint64_t NumberOf(const TLockHandle &handle)
{
    std::uint64_t number = 0;
    for (size_t i = handle.size(); i-- > 0;)
        number = number << 8 | handle[i];
    return number;
}
} // namespace

QString BinaryToStr(const QByteArray &data)
{
    return QStringLiteral("0x") + QString::fromLatin1(data.toHex().toUpper());
}

QByteArray StrToBinary(const QString &text)
{
    const QByteArray digits = text.mid(2).toLatin1();
    const QByteArray data = QByteArray::fromHex(digits);
    if (!text.startsWith(u"0x", Qt::CaseInsensitive) || data.toHex() != digits.toLower())
        throw EConvertError(QStringLiteral("\"%1\" is not a binary value.").arg(text));
    return data;
}

TLockHandle ToLockHandle(const QByteArray &data)
{
    TLockHandle handle{};
    std::copy_n(data.begin(), std::min(handle.size(), size_t(data.size())), handle.begin());
    return handle;
}

std::uint64_t HexToInt(const QString &digits)
{
    bool valid = false;
    const std::uint64_t number = digits.toULongLong(&valid, 16);
    if (!valid && !digits.isEmpty())
        throw EConvertError(QStringLiteral("\"%1\" is not a hexadecimal number.").arg(digits));
    return number;
}

TLockHandle TLockHandleInfoList::AddHandle(const QString &token, const QString &key)
{
    std::uint64_t number = FHandles.empty() ? 1 : FHandles.rbegin()->first + 1;
    FHandles[number] = {token, key};
    TLockHandle handle;
    for (auto &byte : handle) {
        byte = std::uint8_t(number);
        number >>= 8;
    }
    return handle;
}

std::optional<TLockHandleInfo> TLockHandleInfoList::GetHandle(const TLockHandle &handle) const
{
    const auto found = FHandles.find(NumberOf(handle));
    return found == FHandles.end() ? std::nullopt : std::optional(found->second);
}

void TLockHandleInfoList::FreeHandle(const TLockHandle &handle)
{
    FHandles.erase(NumberOf(handle));
}

std::vector<TLockHandleInfo> TLockHandleInfoList::All() const
{
    std::vector<TLockHandleInfo> all;
    for (const auto &[number, info] : FHandles)
        all.push_back(info);
    return all;
}
