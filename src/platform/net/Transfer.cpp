#include "platform/net/Transfer.h"

static int StopWhenGivenUp(void *, curl_off_t, curl_off_t, curl_off_t, curl_off_t)
{
    return IsGivenUp();
}

Transfer::Transfer(const QByteArray &url, const char *protocols) : FHandle(nullptr, curl_easy_cleanup)
{
    static const CURLcode ready = curl_global_init(CURL_GLOBAL_DEFAULT); // once, whichever thread comes first
    if (ready == CURLE_OK)
        FHandle.reset(curl_easy_init());
    if (!FHandle)
        throw std::bad_alloc();
    Set(CURLOPT_URL, url.constData());
    Set(CURLOPT_PROTOCOLS_STR, protocols);
    Set(CURLOPT_NOPROXY, "localhost,127.0.0.1,::1");
    Set(CURLOPT_CONNECTTIMEOUT, 15L);
    Set(CURLOPT_NOSIGNAL, 1L);
    Set(CURLOPT_ERRORBUFFER, FError);
    Set(CURLOPT_NOPROGRESS, 0L);
    Set(CURLOPT_XFERINFOFUNCTION, StopWhenGivenUp);
}

void Transfer::SetLogin(const QString &userName, const QString &password)
{
    if (userName.isEmpty())
        return;
    Set(CURLOPT_USERNAME, userName.toUtf8().constData());
    Set(CURLOPT_PASSWORD, password.toUtf8().constData());
}

void Transfer::SetList(CURLoption option, const QList<QByteArray> &lines)
{
    curl_slist *list = nullptr;
    for (const QByteArray &line : lines)
        list = curl_slist_append(list, line.constData());
    FLists.emplace_back(list, curl_slist_free_all);
    Set(option, list);
}

QString Transfer::Perform()
{
    FResult = curl_easy_perform(FHandle.get());
    if (FResult == CURLE_OPERATION_TIMEDOUT)
        return QStringLiteral("it did not respond in time.");
    if (FResult == CURLE_ABORTED_BY_CALLBACK)
        return QStringLiteral("you stopped waiting for it.");
    return FResult == CURLE_OK ? QString() : QString::fromUtf8(*FError ? FError : curl_easy_strerror(FResult));
}
