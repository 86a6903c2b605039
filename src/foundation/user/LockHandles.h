#pragma once

#include <QByteArray>
#include <QString>
#include <array>
#include <cstdint>
#include <map>
#include <optional>
#include <vector>

// The handle of a record lock: a number from 1, the least significant byte first; 0 when unused.
using TLockHandle = std::array<std::uint8_t, 8>;

QString BinaryToStr(const QByteArray &data); // "0x0AFF"
QByteArray StrToBinary(const QString &text); // raises EConvertError for other than "0x" and pairs of digits
TLockHandle ToLockHandle(const QByteArray &data);
std::uint64_t HexToInt(const QString &digits); // raises EConvertError

// Which record each lock of this program run is for.
struct TLockHandleInfo {
    QString FToken; // the table
    QString FKey;   // the row's id
};

class TLockHandleInfoList
{
public:
    TLockHandle AddHandle(const QString &token, const QString &key);
    std::optional<TLockHandleInfo> GetHandle(const TLockHandle &handle) const;
    void FreeHandle(const TLockHandle &handle);
    std::vector<TLockHandleInfo> All() const;
    int Count() const { return int(FHandles.size()); }

private:
    std::map<std::uint64_t, TLockHandleInfo> FHandles;
};

extern TLockHandleInfoList LockList;
