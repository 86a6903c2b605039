#include "desktop/window/MessagePanel.h"

#include "controls/fields/JexxEdit.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/User.h"
#include "platform/system/OpenUrl.h"
#include "support/AgencyTest.h"
#include "support/LoopbackServer.h"

#include <QAbstractButton>
#include <QMap>
#include <QMessageAuthenticationCode>
#include <QPlainTextEdit>
#include <QScopeGuard>

namespace
{
// The social network's service, as far as one application uses it: it takes nothing that is not signed as OAuth 1.0a
// asks for.
class Service
{
public:
    LoopbackServer::Answer Answer(const QByteArray &request)
    {
        const QByteArray head = request.left(request.indexOf("\r\n\r\n")), body = request.mid(head.size() + 4);
        const QByteArray path = head.split(' ')[1];
        QMap<QByteArray, QByteArray> values; // all but the signature, by their names
        for (const QByteArray &line : head.split('\n'))
            if (line.startsWith("Authorization: OAuth "))
                for (const QByteArray &pair : line.mid(21).trimmed().split(','))
                    Take(values, pair);
        for (const QByteArray &pair : body.split('&'))
            Take(values, pair);
        const QByteArray signature = QByteArray::fromPercentEncoding(values.take("oauth_signature"));
        QByteArrayList pairs;
        for (auto value = values.cbegin(); value != values.cend(); ++value)
            pairs << value.key() + '=' + value.value();
        const QByteArray text =
            "POST&" + (Address + path).toPercentEncoding() + '&' + pairs.join('&').toPercentEncoding();
        const QByteArray key = "program's secret", tokenSecret = Secrets.value(values.value("oauth_token"));
        if (signature != QMessageAuthenticationCode::hash(text, key.toPercentEncoding() + '&' + tokenSecret,
                                                          QCryptographicHash::Sha1)
                             .toBase64())
            return {"wrong signature", 401};
        if (path == "/oauth/request_token")
            return {"oauth_token=ask&oauth_token_secret=s1&oauth_callback_confirmed=true"};
        if (path == "/oauth/access_token" && values.value("oauth_verifier") == "4711")
            return {"oauth_token=ann&oauth_token_secret=s2&screen_name=larkfield"};
        if (path != "/1.1/statuses/update.json" || values.value("oauth_token") != "ann")
            return {"not allowed", 403};
        Posted = QString::fromUtf8(QByteArray::fromPercentEncoding(values.value("status")));
        return {"{}"};
    }

    QByteArray Address;
    QString Posted;

private:
    static void Take(QMap<QByteArray, QByteArray> &values, const QByteArray &pair)
    {
        if (const qsizetype end = pair.indexOf('='); end > 0)
            values[pair.left(end).trimmed()] = pair.mid(end + 1).replace('"', "").trimmed();
    }
    const QMap<QByteArray, QByteArray> Secrets{{"ask", "s1"}, {"ann", "s2"}};
};

class MessagePanelTest : public AgencyTest
{
};
} // namespace

TEST_F(MessagePanelTest, AUserAllowsTheProgramToPostAndPosts)
{
    Service service;
    LoopbackServer server([&](const QByteArray &request) { return service.Answer(request); });
    service.Address = server.Address().toUtf8();
    for (const auto &[key, value] : {std::pair{"ServiceAddress", server.Address()},
                                     {"ConsumerKey", "program"},
                                     {"ConsumerSecret", "program's secret"},
                                     {"UseTwitter", "Yes"}})
        db1->ExecuteCommand(Sql("UPDATE JexSysConfig SET ValueString = ? WHERE ConfigKey = ?", value,
                                "Korvel\\Twitter\\" + QString(key)));
    db1->ExecuteCommand("UPDATE CFG_UserProfile SET IsTwitterUser = 1 WHERE User_ID = 'RUTH'");
    User.ReadSettings(*db1);
    QUrl page;
    Replace(OpenUrlHook, [&](const QUrl &url) { return page = url, true; });

    auto *form = MakeForm<TForm>();
    auto *panel = new MessagePanel(form);
    form->resize(1000, 200);
    panel->resize(1000, 96);
    form->Show();
    panel->AllowForUser();
    panel->Prepare();
    const auto click = [&](const QString &caption) {
        for (auto *button : panel->findChildren<QAbstractButton *>())
            if (button->text().remove('&') == caption)
                button->click();
    };
    click("Get");
    EXPECT_EQ(page.toString(), server.Address() + "/oauth/authorize?oauth_token=ask");
    TJexxEdit *pin = nullptr;
    for (auto *control : panel->findChildren<QWidget *>())
        if (auto *field = dynamic_cast<TJexxEdit *>(control))
            pin = field;
    ASSERT_TRUE(pin);
    pin->SetEditText("1");
    click("OK");
    EXPECT_EQ(TakeMessages(), "Twitter Error 403:\nnot allowed");
    pin->SetEditText("4711");
    click("Get");
    click("OK");
    EXPECT_EQ(TakeMessages(), "You are now authorized to use Twitter from Korvel");
    EXPECT_EQ(User.TwitterAccessToken, "ann");

    auto *text = panel->findChild<QPlainTextEdit *>();
    const QString message = QString::fromUtf8("Drivers & packers wanted: $21+ an hour, caf\u00e9 near by!");
    text->setPlainText(message);
    SavePicture(form, "message-panel");
    click("Send");
    EXPECT_EQ(TakeMessages(), "");
    EXPECT_EQ(service.Posted, message);
    EXPECT_EQ(text->toPlainText(), "");

    EXPECT_FALSE(pin->GetEn());
    panel->Prepare(); // the next user logs in
    EXPECT_TRUE(pin->GetEn());
    form->Free();
}
