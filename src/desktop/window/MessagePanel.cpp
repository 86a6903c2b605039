#include "desktop/window/MessagePanel.h"

#include "controls/fields/JexButton.h"
#include "controls/fields/JexxEdit.h"
#include "controls/layout/JexHoverLabel.h"
#include "desktop/window/TwitterClient.h"
#include "foundation/database/Database.h"
#include "foundation/database/Settings.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/User.h"
#include "platform/forms/Cursor.h"
#include "platform/forms/Handler.h"
#include "platform/forms/MessageBox.h"
#include "platform/forms/Style.h"
#include "platform/net/Http.h"
#include "platform/system/OpenUrl.h"

#include <QHBoxLayout>
#include <QLabel>
#include <QPlainTextEdit>
#include <QVBoxLayout>

MessagePanel::MessagePanel(QWidget *parent)
    : QWidget(parent), FPages(new TPageControl(this)), FTweetPage(new TTabSheet(FPages, "Tweet")),
      FAuthorizationPage(new TTabSheet(FPages, "Authorization")), memTwitter(new QPlainTextEdit(FTweetPage)),
      lblTwitterTitle(new QLabel(FTweetPage)), lblTwitterCharacters(new QLabel(FTweetPage)),
      btnSendTwitter(new TJexButton(FTweetPage)), btnClearTweet(new TJexButton(FTweetPage)),
      FPin(new TJexxEdit(FAuthorizationPage))
{
    setObjectName("pnlTwitter");
    auto *all = new QVBoxLayout(this);
    all->setContentsMargins(0, 0, 0, 0);
    all->addWidget(FPages);
    setFixedHeight(Scaled(96, this));

    auto *message = new QHBoxLayout(FTweetPage);
    message->addWidget(lblTwitterTitle);
    message->addWidget(memTwitter, 1);
    memTwitter->setMaximumWidth(Scaled(570, this));
    memTwitter->setTabChangesFocus(true);
    message->addWidget(lblTwitterCharacters);
    lblTwitterCharacters->setToolTip("Number of characters remaining");
    btnSendTwitter->setText("&Send");
    btnSendTwitter->setToolTip("Send Message");
    btnClearTweet->setText("&Clear");
    btnClearTweet->setToolTip("Clear the Twitter message");
    message->addWidget(btnSendTwitter);
    message->addWidget(btnClearTweet);
    message->addStretch();

    auto *authorization = new QHBoxLayout(FAuthorizationPage);
    auto *get = new TJexButton(FAuthorizationPage), *enter = new TJexButton(FAuthorizationPage);
    auto *clear = new TJexHoverLabel(FAuthorizationPage);
    authorization->addWidget(new QLabel("1)  Get Twitter Authorization", FAuthorizationPage));
    get->setText("Get");
    authorization->addWidget(get);
    FPin->SetLabel("2)  Enter Authorization PIN");
    FPin->SetEditControlWidth(80);
    authorization->addWidget(FPin);
    enter->setText("OK");
    authorization->addWidget(enter);
    clear->SetCaption("Clear My Twitter Authorization Settings");
    authorization->addWidget(clear);
    authorization->addStretch();

    On(memTwitter, &QPlainTextEdit::textChanged, [this] {
        if (const QString text = memTwitter->toPlainText(); text.size() > Longest) {
            memTwitter->setPlainText(text.left(Longest));
            memTwitter->moveCursor(QTextCursor::End);
        }
        RefreshCounter();
    });
    btnSendTwitter->SetOnClick([this] { Send(); });
    btnClearTweet->SetOnClick([this] {
        memTwitter->clear();
        memTwitter->setFocus();
    });
    get->SetOnClick([this] { GetAuthorization(); });
    enter->SetOnClick([this] { EnterPin(); });
    clear->SetOnClick([this] { ClearAuthorization(); });
    hide();
}

MessagePanel::~MessagePanel() = default;

void MessagePanel::AllowForUser()
{
    setVisible(User.IsTwitterUser && db1->ConfigSysYesNo(Setting::UseTwitter));
    FAuthorizationPage->SetTabVisible(TwitterConfigurationEnabled);
    FPages->SetTabsVisible(TwitterConfigurationEnabled);
}

void MessagePanel::Prepare()
{
    if (isHidden())
        return;
    objTwitter = std::make_unique<TwitterClient>(); // another user's database may know another service
    FPin->SetEditText({});
    FPin->SetEn(true);
    if (!objTwitter->Configured()) {
        ShowMessageBox({.Text = "The Twitter service is not configured.\nPlease contact Korvel support."});
        objTwitter.reset();
        return hide();
    }
    RefreshCounter();
}

void MessagePanel::RefreshCounter()
{
    const auto length = memTwitter->toPlainText().size();
    lblTwitterTitle->setText(User.GetTwitterAuthorized() ? "Message" : "Need Authorization");
    lblTwitterCharacters->setText(QString("%1").arg(Longest - length, 3));
    btnSendTwitter->setEnabled(length > 0 && User.GetTwitterAuthorized());
}

void MessagePanel::Try(const std::function<void()> &work)
{
    const WaitCursor hourglass;
    try {
        work();
    } catch (const ETwitter &failure) {
        ShowMessageBox({.Text = failure.Message(), .Type = TMsgType::Error});
    } catch (const EHttp &failure) {
        ShowMessageBox({.Text = "Twitter Error 0:\n" + failure.Message(), .Type = TMsgType::Error});
    }
}

void MessagePanel::GetAuthorization()
{
    Try([this] { ShowUrl(QUrl(objTwitter->RequestAuthorization())); });
}

void MessagePanel::EnterPin()
{
    const QString pin = FPin->GetEditText();
    if (pin.isEmpty()) {
        ShowMessageBox({.Text = "Please enter the Twitter authorization PIN", .Type = TMsgType::Error});
        return FPin->SetFocus();
    }
    Try([&] {
        objTwitter->RequestAccessToken(pin);
        db1->ExecuteCommand(Sql("EXECUTE TW_INSERT_TWITTER_CREDENTIALS ?, ?, ?, ?", User.ID, objTwitter->AccessToken,
                                objTwitter->AccessSecret, pin));
        User.ReadSettings(*db1);
        Prepare();
        ShowMessageBox({.Text = "You are now authorized to use Twitter from Korvel"});
        FPin->SetEn(false);
        if (User.ID.compare(u"SA", Qt::CaseInsensitive) == 0 &&
            Confirmed(
                "Save this user's Twitter account and authorization settings\nin the config keys so they are shared by all users?"))
            User.SaveTwitterConfigKeys(false);
    });
}

void MessagePanel::ClearAuthorization()
{
    db1->ExecuteCommand(Sql("EXECUTE TW_UPDATE_TWITTER_CREDENTIALS ?", User.ID));
    User.ReadSettings(*db1);
    Prepare();
    ShowMessageBox({.Text = "Your Twitter settings have been cleared. Re-authorization may be attempted."});
}

void MessagePanel::Send()
{
    if (!User.GetTwitterAuthorized()) {
        ShowMessageBox(
            {.Text =
                 "The Twitter configuration was not found for your user ID.\nPlease use the Configuration tab to set up your credentials."});
        return;
    }
    Try([this] {
        objTwitter->AccessToken = User.TwitterAccessToken;
        objTwitter->AccessSecret = User.TwitterAccessSecret;
        objTwitter->Tweet(memTwitter->toPlainText());
        memTwitter->clear();
    });
}
