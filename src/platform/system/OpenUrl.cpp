#include "platform/system/OpenUrl.h"

#include "platform/Exception.h"
#include "platform/system/AppExec.h"

#include <QDesktopServices>
#include <QElapsedTimer>
#include <QFileInfo>
#include <QStandardPaths>

std::function<bool(const QUrl &url)> OpenUrlHook;

static void Tell(bool opened, const QString &what)
{
    if (!opened)
        throw Exception(
            QStringLiteral("This could not be opened:\n%1\n\nThere may be no program for it on this computer.")
                .arg(what));
}

void LetDesktopOpen(TAppExec &opener, const std::function<void()> &notOpened)
{
    QElapsedTimer time;
    time.start();
    opener.Ended = [=](int exitCode) {
        constexpr int AtOnce = 5000;
        if (exitCode != 0 && time.elapsed() <= AtOnce)
            notOpened();
    };
    opener.Execute();
}

static bool Open(const QUrl &url, const QString &otherwise = {})
{
    if (OpenUrlHook)
        return OpenUrlHook(url);
    TAppExec opener;
    opener.ExeName = QStandardPaths::findExecutable(QStringLiteral("xdg-open"));
    if (opener.ExeName.isEmpty())
        return QDesktopServices::openUrl(url);
    opener.ExeParams << url.toString(QUrl::FullyEncoded);
    LetDesktopOpen(opener, [=, what = url.toDisplayString(QUrl::PreferLocalFile)] {
        if (!otherwise.isEmpty())
            throw Exception(otherwise);
        Tell(false, what);
    });
    return true;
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

bool ShowTextFile(const QString &file)
{
    return file.endsWith(u".txt", Qt::CaseInsensitive) && QFileInfo(file).isFile() && Open(QUrl::fromLocalFile(file));
}

bool OpenDocument(const QString &file, const QString &otherwise)
{
    static const QStringList programs =
        QStringLiteral(
            "app appimage application bat chm cmd com cpl desktop dll exe gadget hta inf jar js jse lnk msc msi msp pif ps1 psm1 reg run scf scr sh url vb vbe vbs ws wsf wsh")
            .split(u' ');
    const QFileInfo info(file);
    if (programs.contains(info.suffix().toLower()))
        throw Exception(QStringLiteral("%1 is a program, not a document, so it was not opened.").arg(info.fileName()));
    return info.isFile() && Open(QUrl::fromLocalFile(file), otherwise);
}

void ShowUrl(const QUrl &url)
{
    Tell(OpenUrl(url), url.toDisplayString());
}

void ShowFolder(const QString &folder)
{
    Tell(OpenUrl(QUrl::fromLocalFile(folder)), folder);
}

void ShowDocument(const QString &file)
{
    Tell(OpenDocument(file), file);
}
