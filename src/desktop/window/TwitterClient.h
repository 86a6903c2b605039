#pragma once

#include "platform/Exception.h"

#include <QList>
#include <QString>

class ETwitter : public Exception
{
    using Exception::Exception;
};

// Posts short messages to the agency's account of the social network. The service's address and the program's own key
// there stand in the configuration, below Korvel\Twitter\; without them there is no such service. Failures raise
// ETwitter.
class TwitterClient
{
public:
    TwitterClient(); // reads the configuration
    bool Configured() const { return !FService.isEmpty() && !FConsumerKey.isEmpty(); }

    QString RequestAuthorization();              // the address of the page on which the user allows the program to post
    void RequestAccessToken(const QString &pin); // with the number that this page has shown
    void Tweet(const QString &text);

    QString AccessToken, AccessSecret; // the user's

private:
    using Fields = QList<std::pair<QString, QString>>;
    QByteArray Post(const QString &path, Fields protocol, const Fields &body = {});
    void TakeToken(const QByteArray &answer);
    QString FService, FConsumerKey, FConsumerSecret;
};
