#pragma once

#include "platform/net/Background.h"

#include <QByteArray>
#include <curl/curl.h>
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
