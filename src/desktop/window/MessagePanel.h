#pragma once

#include "platform/forms/PageControl.h"

#include <memory>

class QLabel;
class QPlainTextEdit;
class TJexButton;
class TJexHoverLabel;
class TJexxEdit;
class TwitterClient;

// The panel at the bottom of the main window that posts short messages to the agency's social-network account. Off
// until the agency and the user's profile allow it.
class MessagePanel : public QWidget
{
public:
    explicit MessagePanel(QWidget *parent);
    ~MessagePanel() override;

    void AllowForUser(); // whether it is there at all
    void Prepare();      // after every login
    void RefreshCounter();

private:
    void GetAuthorization();
    void EnterPin();
    void ClearAuthorization();
    void Send();
    void Try(const std::function<void()> &work); // tells a failure of the service

    static constexpr int Longest = 140;
    TPageControl *FPages;
    TTabSheet *FTweetPage, *FAuthorizationPage;
    QPlainTextEdit *memTwitter;
    QLabel *lblTwitterTitle, *lblTwitterCharacters;
    TJexButton *btnSendTwitter, *btnClearTweet;
    TJexxEdit *FPin;
    std::unique_ptr<TwitterClient> objTwitter;
};
