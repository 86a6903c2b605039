#include "platform/net/Ftp.h"

#include "platform/forms/Messages.h"

#include <QSaveFile>
#include <QUrl>
#include <curl/curl.h>
#include <future>
#include <memory>

namespace
{
size_t Receive(char *data, size_t size, size_t count, void *file)
{
    return size_t(qMax<qint64>(static_cast<QSaveFile *>(file)->write(data, qint64(size * count)), 0));
}

struct Outcome {
    CURLcode Code;
    QString Problem;
};

Outcome Perform(const QByteArray &url, const FtpServer &server, QSaveFile &file)
{
    const std::unique_ptr<CURL, decltype(&curl_easy_cleanup)> handle(curl_easy_init(), curl_easy_cleanup);
    CURL *curl = handle.get();
    char error[CURL_ERROR_SIZE] = "";
    curl_easy_setopt(curl, CURLOPT_URL, url.constData());
    curl_easy_setopt(curl, CURLOPT_PROTOCOLS_STR, "ftp");
    curl_easy_setopt(curl, CURLOPT_USE_SSL, long(CURLUSESSL_ALL)); // or no transfer at all
    curl_easy_setopt(curl, CURLOPT_USERNAME, server.UserName.toUtf8().constData());
    curl_easy_setopt(curl, CURLOPT_PASSWORD, server.Password.toUtf8().constData());
    curl_easy_setopt(curl, CURLOPT_CONNECTTIMEOUT, 15L);
    curl_easy_setopt(curl, CURLOPT_LOW_SPEED_LIMIT, 1L); // a transfer that stands still for a minute is over
    curl_easy_setopt(curl, CURLOPT_LOW_SPEED_TIME, 60L);
    curl_easy_setopt(curl, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(curl, CURLOPT_WRITEFUNCTION, Receive);
    curl_easy_setopt(curl, CURLOPT_WRITEDATA, &file);
    curl_easy_setopt(curl, CURLOPT_ERRORBUFFER, error);
    const CURLcode result = curl_easy_perform(curl);
    return {result, QString::fromUtf8(*error ? error : curl_easy_strerror(result))};
}
} // namespace

void FtpDownload(const FtpServer &server, const QString &path, const QString &toFile)
{
    QUrl url;
    url.setScheme("ftp");
    url.setAuthority(server.Host);
    url.setPath(u'/' + path);
    if (server.Host.isEmpty() || !url.isValid())
        throw EFtp("No server for files is set.");
    QSaveFile file(toFile);
    if (!file.open(QIODevice::WriteOnly))
        throw EFtp(QStringLiteral("%1 can't be written: %2").arg(toFile, file.errorString()));
    auto transfer = std::async(std::launch::async, [&] { return Perform(url.toEncoded(), server, file); });
    {
        const StatementRunning inputWaits;
        while (transfer.wait_for(std::chrono::milliseconds(15)) != std::future_status::ready)
            ProcessMessages();
    }
    const Outcome outcome = transfer.get();
    const QString problem = QStringLiteral("%1: %2").arg(server.Host, outcome.Problem);
    if (outcome.Code == CURLE_REMOTE_FILE_NOT_FOUND || outcome.Code == CURLE_REMOTE_ACCESS_DENIED)
        throw EFtpMissing(problem);
    if (outcome.Code != CURLE_OK)
        throw EFtp(problem);
    if (!file.commit())
        throw EFtp(QStringLiteral("%1 can't be written: %2").arg(toFile, file.errorString()));
}
