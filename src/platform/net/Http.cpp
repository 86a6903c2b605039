#include "platform/net/Http.h"

#include "platform/forms/Messages.h"

#include <QCoreApplication>
#include <QThread>
#include <QUrl>
#include <curl/curl.h>
#include <future>
#include <memory>

namespace
{

constexpr qsizetype LargestAnswer = 256 * 1024 * 1024;

using Handle = std::unique_ptr<CURL, decltype(&curl_easy_cleanup)>;
using List = std::unique_ptr<curl_slist, decltype(&curl_slist_free_all)>;

size_t Receive(char *data, size_t size, size_t count, void *body)
{
    auto &bytes = *static_cast<QByteArray *>(body);
    if (bytes.size() + qsizetype(size * count) > LargestAnswer)
        return 0;
    bytes.append(data, qsizetype(size * count));
    return size * count;
}

void CheckAddress(const HttpRequest &request)
{
    const QUrl url(request.Url, QUrl::StrictMode);
    const bool isHere = url.host() == u"localhost" || url.host() == u"127.0.0.1" || url.host() == u"::1";
    if (!url.isValid() || url.host().isEmpty() || (url.scheme() != u"https" && url.scheme() != u"http"))
        throw EHttp(QStringLiteral("'%1' is not an address of the web").arg(request.Url));
    if (url.scheme() == u"http" && !isHere && !request.AllowPlain)
        throw EHttp(QStringLiteral("The address of %1 must begin with https://").arg(url.host()));
}

HttpResponse Perform(const HttpRequest &request)
{
    const Handle handle(curl_easy_init(), curl_easy_cleanup);
    CURL *curl = handle.get();
    HttpResponse response;
    char error[CURL_ERROR_SIZE] = "";
    const QByteArray login = request.UserName.toUtf8();
    const QByteArray password = request.Password.toUtf8();

    curl_slist *headers = nullptr;
    for (const QString &header : request.Headers)
        headers = curl_slist_append(headers, header.toUtf8().constData());
    if (!request.ContentType.isEmpty()) {
        headers = curl_slist_append(headers, "Content-Type: " + request.ContentType);
        headers = curl_slist_append(headers, "Expect:"); // no round trip before the body
        curl_easy_setopt(curl, CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(request.Body.size()));
        curl_easy_setopt(curl, CURLOPT_POSTFIELDS, request.Body.constData());
    }
    const List list(headers, curl_slist_free_all);

    curl_easy_setopt(curl, CURLOPT_URL, request.Url.toUtf8().constData());
    curl_easy_setopt(curl, CURLOPT_HTTPHEADER, headers);
    curl_easy_setopt(curl, CURLOPT_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(curl, CURLOPT_NOPROXY, "localhost,127.0.0.1,::1");
    curl_easy_setopt(curl, CURLOPT_USERAGENT, "Korvel");
    curl_easy_setopt(curl, CURLOPT_ACCEPT_ENCODING, "");
    curl_easy_setopt(curl, CURLOPT_CONNECTTIMEOUT, 15L);
    curl_easy_setopt(curl, CURLOPT_TIMEOUT, long(request.TimeoutSeconds));
    curl_easy_setopt(curl, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(curl, CURLOPT_WRITEFUNCTION, Receive);
    curl_easy_setopt(curl, CURLOPT_WRITEDATA, &response.Body);
    curl_easy_setopt(curl, CURLOPT_ERRORBUFFER, error);
    if (!login.isEmpty()) {
        curl_easy_setopt(curl, CURLOPT_HTTPAUTH, CURLAUTH_BASIC);
        curl_easy_setopt(curl, CURLOPT_USERNAME, login.constData());
        curl_easy_setopt(curl, CURLOPT_PASSWORD, password.constData());
    }

    const CURLcode result = curl_easy_perform(curl);
    if (result != CURLE_OK)
        throw EHttp(QStringLiteral("%1 does not answer: %2")
                        .arg(QUrl(request.Url).host(), QString::fromUtf8(*error ? error : curl_easy_strerror(result))));
    long status = 0;
    const char *contentType = nullptr;
    curl_easy_getinfo(curl, CURLINFO_RESPONSE_CODE, &status);
    curl_easy_getinfo(curl, CURLINFO_CONTENT_TYPE, &contentType);
    response.Status = int(status);
    response.ContentType = contentType;
    return response;
}

} // namespace

HttpResponse HttpSend(const HttpRequest &request)
{
    static const CURLcode ready = curl_global_init(CURL_GLOBAL_DEFAULT);
    if (ready != CURLE_OK)
        throw EHttp(QString::fromUtf8(curl_easy_strerror(ready)));
    CheckAddress(request);
    if (!qApp || QThread::currentThread() != qApp->thread())
        return Perform(request);

    std::future<HttpResponse> answer = std::async(std::launch::async, Perform, std::cref(request));
    const StatementRunning inputWaits;
    while (answer.wait_for(std::chrono::milliseconds(15)) != std::future_status::ready)
        ProcessMessages();
    return answer.get();
}

QByteArray FormBody(const QList<std::pair<QString, QString>> &fields)
{
    QByteArray body;
    for (const auto &[name, value] : fields) {
        if (!body.isEmpty())
            body += '&';
        body += QUrl::toPercentEncoding(name) + '=' + QUrl::toPercentEncoding(value);
    }
    return body;
}
