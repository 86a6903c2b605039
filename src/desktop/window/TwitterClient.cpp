#include "desktop/window/TwitterClient.h"

#include "foundation/database/Database.h"
#include "foundation/database/Settings.h"
#include "platform/net/Http.h"

#include <QDateTime>
#include <QMessageAuthenticationCode>
#include <QUrl>
#include <QUrlQuery>
#include <QUuid>

namespace
{
QByteArray Escaped(const QString &text)
{
    return QUrl::toPercentEncoding(text);
}
} // namespace

TwitterClient::TwitterClient()
{
    FService = db1->ConfigSysReadString(Setting::TwitterServiceAddress);
    FConsumerKey = db1->ConfigSysReadString(Setting::TwitterConsumerKey);
    FConsumerSecret = db1->ConfigSysReadString(Setting::TwitterConsumerSecret);
}

// Each request is signed with the program's and the user's secret (OAuth 1.0a).
QByteArray TwitterClient::Post(const QString &path, Fields protocol, const Fields &body)
{
    protocol += {{"oauth_consumer_key", FConsumerKey},
                 {"oauth_nonce", QUuid::createUuid().toString(QUuid::Id128)},
                 {"oauth_signature_method", "HMAC-SHA1"},
                 {"oauth_timestamp", QString::number(QDateTime::currentSecsSinceEpoch())},
                 {"oauth_version", "1.0"}};
    if (!AccessToken.isEmpty())
        protocol.append({"oauth_token", AccessToken});

    QList<QByteArray> pairs;
    for (const auto &[name, value] : protocol + body)
        pairs << Escaped(name) + '=' + Escaped(value);
    std::sort(pairs.begin(), pairs.end());
    const QString address = FService + path;
    const QByteArray text =
        "POST&" + Escaped(address) + '&' + QUrl::toPercentEncoding(QString::fromLatin1(pairs.join('&')));
    protocol.append(
        {"oauth_signature",
         QString::fromLatin1(QMessageAuthenticationCode::hash(
                                 text, Escaped(FConsumerSecret) + '&' + Escaped(AccessSecret), QCryptographicHash::Sha1)
                                 .toBase64())});
    QStringList header;
    for (const auto &[name, value] : protocol)
        header << QString::fromLatin1(Escaped(name) + "=\"" + Escaped(value) + '"');

    const HttpResponse answer = HttpSend({.Url = address,
                                          .Body = FormBody(body),
                                          .ContentType = "application/x-www-form-urlencoded",
                                          .Headers = {"Authorization: OAuth " + header.join(", ")}});
    if (!answer.Ok())
        throw ETwitter(
            QString("Twitter Error %1:\n%2").arg(answer.Status).arg(QString::fromUtf8(answer.Body).left(500)));
    return answer.Body;
}

void TwitterClient::TakeToken(const QByteArray &answer)
{
    const QUrlQuery values(QString::fromUtf8(answer));
    AccessToken = values.queryItemValue("oauth_token", QUrl::FullyDecoded);
    AccessSecret = values.queryItemValue("oauth_token_secret", QUrl::FullyDecoded);
    if (AccessToken.isEmpty())
        throw ETwitter("Twitter Error 0:\nThe service did not send a token.");
}

QString TwitterClient::RequestAuthorization()
{
    AccessToken.clear();
    AccessSecret.clear();
    TakeToken(Post("/oauth/request_token", {{"oauth_callback", "oob"}}));
    return FService + "/oauth/authorize?oauth_token=" + QString::fromLatin1(Escaped(AccessToken));
}

void TwitterClient::RequestAccessToken(const QString &pin)
{
    TakeToken(Post("/oauth/access_token", {{"oauth_verifier", pin}}));
}

void TwitterClient::Tweet(const QString &text)
{
    Post("/1.1/statuses/update.json", {}, {{"status", text}});
}
