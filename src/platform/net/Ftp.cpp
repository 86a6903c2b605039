#include "platform/net/Ftp.h"

#include "platform/net/Transfer.h"

#include <QSaveFile>
#include <QUrl>

namespace
{
size_t Receive(char *data, size_t size, size_t count, void *file)
{
    return size_t(qMax<qint64>(static_cast<QSaveFile *>(file)->write(data, qint64(size * count)), 0));
}

void Fetch(const QUrl &url, const FtpServer &server, QSaveFile &file)
{
    Transfer transfer(url.toEncoded(), "ftp");
    transfer.SetLogin(server.UserName, server.Password);
    transfer.Set(CURLOPT_USE_SSL, long(CURLUSESSL_ALL)); // or no transfer at all
    transfer.Set(CURLOPT_LOW_SPEED_LIMIT, 1L);           // one that stands still for a minute is over
    transfer.Set(CURLOPT_LOW_SPEED_TIME, 60L);
    transfer.Set(CURLOPT_WRITEFUNCTION, Receive);
    transfer.Set(CURLOPT_WRITEDATA, &file);
    const QString problem = transfer.Perform(), text = QStringLiteral("%1: %2").arg(server.Host, problem);
    if (transfer.Result() == CURLE_REMOTE_FILE_NOT_FOUND || transfer.Result() == CURLE_REMOTE_ACCESS_DENIED)
        throw EFtpMissing(text);
    if (!problem.isEmpty())
        throw EFtp(text);
}
} // namespace

void FtpDownload(const FtpServer &server, const QString &path, const QString &toFile)
{
    QUrl url;
    url.setScheme("ftp");
    url.setAuthority(server.Host);
    url.setPath(u'/' + path);
    if (server.Host.isEmpty() || !url.isValid())
        throw EFtp("No file server is set up.");
    QSaveFile file(toFile);
    if (!file.open(QIODevice::WriteOnly))
        throw EFtp(QStringLiteral("%1 could not be saved: %2").arg(toFile, file.errorString()));
    BesideTheWindows([&] { Fetch(url, server, file); });
    if (!file.commit())
        throw EFtp(QStringLiteral("%1 could not be saved: %2").arg(toFile, file.errorString()));
}
