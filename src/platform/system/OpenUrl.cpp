#include "platform/system/OpenUrl.h"

#include <QDesktopServices>
#include <QFileInfo>

std::function<bool(const QUrl &url)> OpenUrlHook;

static bool Open(const QUrl &url)
{
    return OpenUrlHook ? OpenUrlHook(url) : QDesktopServices::openUrl(url);
}

bool OpenUrl(const QUrl &url)
{
    static const QStringList safe = {QStringLiteral("https"),  QStringLiteral("http"), QStringLiteral("ftp"),
                                     QStringLiteral("mailto"), QStringLiteral("tel"),  QStringLiteral("callto"),
                                     QStringLiteral("sms"),    QStringLiteral("sip")};
    const bool isFolder = url.isLocalFile() && QFileInfo(url.toLocalFile()).isDir();
    if (!url.isValid() || !(safe.contains(url.scheme()) || isFolder))
        return false;
    return Open(url);
}

bool ExploreFolder(const QString &folder)
{
    return OpenUrl(QUrl::fromLocalFile(folder));
}

bool ShowTextFile(const QString &file)
{
    return file.endsWith(u".txt", Qt::CaseInsensitive) && QFileInfo(file).isFile() && Open(QUrl::fromLocalFile(file));
}
