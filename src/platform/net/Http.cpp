#include "platform/net/Http.h"

#include "platform/net/Transfer.h"

#include <QCoreApplication>
#include <QUrl>

namespace
{
constexpr qsizetype LargestAnswer = 256 * 1024 * 1024;

size_t Receive(char *data, size_t size, size_t count, void *body)
{
    auto &bytes = *static_cast<QByteArray *>(body);
    if (bytes.size() + qsizetype(size * count) > LargestAnswer)
        return 0;
    bytes.append(data, qsizetype(size * count));
    return size * count;
}

int StopWhenTheProgramEnds(void *, curl_off_t, curl_off_t, curl_off_t, curl_off_t)
{
    return QCoreApplication::closingDown();
}

void CheckAddress(const HttpRequest &request)
{
    const QUrl url(request.Url, QUrl::StrictMode);
    const bool isHere = url.host() == u"localhost" || url.host() == u"127.0.0.1" || url.host() == u"::1";
    if (!url.isValid() || url.host().isEmpty() || (url.scheme() != u"https" && url.scheme() != u"http"))
        throw EHttp(QStringLiteral("'%1' is not a web address").arg(request.Url.section(u'?', 0, 0).section(u'@', -1)));
    if (url.scheme() == u"http" && !isHere && !request.AllowPlain)
        throw EHttp(QStringLiteral("The address of %1 must begin with https://").arg(url.host()));
}

HttpResponse Answer(const HttpRequest &request)
{
    Transfer transfer(request.Url.toUtf8(), "http,https");
    transfer.SetLogin(request.UserName, request.Password);
    transfer.Set(CURLOPT_HTTPAUTH, CURLAUTH_BASIC);

    QList<QByteArray> headers;
    for (const QString &header : request.Headers)
        headers.append(header.toUtf8());
    if (!request.ContentType.isEmpty()) {
        headers.append("Content-Type: " + request.ContentType);
        headers.append("Expect:"); // no round trip before the body
        transfer.Set(CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(request.Body.size()));
        transfer.Set(CURLOPT_POSTFIELDS, request.Body.constData());
    }
    transfer.SetList(CURLOPT_HTTPHEADER, headers);
    if (!request.Method.isEmpty())
        transfer.Set(CURLOPT_CUSTOMREQUEST, request.Method.constData());

    HttpResponse response;
    transfer.Set(CURLOPT_USERAGENT, "Korvel");
    transfer.Set(CURLOPT_ACCEPT_ENCODING, "");
    transfer.Set(CURLOPT_TIMEOUT, long(request.TimeoutSeconds));
    transfer.Set(CURLOPT_WRITEFUNCTION, Receive);
    transfer.Set(CURLOPT_WRITEDATA, &response.Body);
    if (request.IsBrowsing) {
        transfer.Set(CURLOPT_FOLLOWLOCATION, 1L);
        transfer.Set(CURLOPT_MAXREDIRS, 10L);
        transfer.Set(CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
        transfer.Set(CURLOPT_XFERINFOFUNCTION, StopWhenTheProgramEnds);
    }
    if (const QString problem = transfer.Perform(); !problem.isEmpty()) {
        long sent = 0;
        curl_easy_getinfo(transfer.Handle(), CURLINFO_REQUEST_SIZE, &sent);
        const bool mayBeDone = sent > 0 && !request.ContentType.isEmpty(); // whoever repeats it does it twice
        throw EHttp(QStringLiteral("%1 is not responding%2: %3")
                        .arg(QUrl(request.Url).host(),
                             mayBeDone ? QStringLiteral(", but may have carried out the request") : QString(),
                             problem));
    }

    long status = 0;
    const char *contentType = nullptr, *address = nullptr;
    curl_easy_getinfo(transfer.Handle(), CURLINFO_RESPONSE_CODE, &status);
    curl_easy_getinfo(transfer.Handle(), CURLINFO_CONTENT_TYPE, &contentType);
    curl_easy_getinfo(transfer.Handle(), CURLINFO_EFFECTIVE_URL, &address);
    response.Status = int(status);
    response.Url = QString::fromUtf8(address);
    response.ContentType = contentType;
    if (curl_header *tag = nullptr; curl_easy_header(transfer.Handle(), "ETag", 0, CURLH_HEADER, -1, &tag) == CURLHE_OK)
        response.ETag = tag->value;
    return response;
}

} // namespace

HttpResponse HttpSend(const HttpRequest &request)
{
    CheckAddress(request);
    return BesideTheWindows([&] { return Answer(request); });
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
