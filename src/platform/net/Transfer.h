#pragma once

#include "platform/forms/Messages.h"

#include <QByteArray>
#include <QCoreApplication>
#include <QThread>
#include <curl/curl.h>
#include <future>
#include <memory>

// What the web, mail and file servers have in common, for the sources of this folder.

// One transfer to or from a server.
class Transfer
{
public:
    Transfer(const QByteArray &url, const char *protocols);
    void SetLogin(const QString &userName, const QString &password); // nobody's when the name is empty
    template <class Value> void Set(CURLoption option, Value value) { curl_easy_setopt(FHandle.get(), option, value); }
    void SetList(CURLoption option, const QList<QByteArray> &lines);

    QString Perform(); // what went wrong; empty when nothing did
    CURLcode Result() const { return FResult; }
    CURL *Handle() const { return FHandle.get(); }

private:
    std::unique_ptr<CURL, decltype(&curl_easy_cleanup)> FHandle;
    std::vector<std::unique_ptr<curl_slist, decltype(&curl_slist_free_all)>> FLists;
    CURLcode FResult = CURLE_OK;
    char FError[CURL_ERROR_SIZE] = "";
};

// Runs work that waits for a server beside the windows: they repaint meanwhile, keys and the mouse wait.
template <class Work> auto BesideTheWindows(Work work)
{
    if (!qApp || QThread::currentThread() != qApp->thread())
        return work();
    auto result = std::async(std::launch::async, std::move(work));
    const StatementRunning inputWaits;
    while (result.wait_for(std::chrono::milliseconds(15)) != std::future_status::ready)
        ProcessMessages();
    return result.get();
}
