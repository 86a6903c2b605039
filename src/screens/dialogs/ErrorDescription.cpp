#include "screens/dialogs/ErrorDescription.h"

#include "controls/fields/JexButton.h"
#include "platform/forms/Handler.h"
#include "screens/bases/BForm.h"

#include <QLabel>
#include <QPlainTextEdit>
#include <QTimer>
#include <QVBoxLayout>

namespace
{
constexpr int Patience = 30;      // seconds without a key
constexpr int LastExtension = 60; // from then on typing doesn't keep it open

class Tfrmdebug : public TBForm
{
public:
    Tfrmdebug()
    {
        setObjectName("frmdebug");
        setWindowFlag(Qt::WindowStaysOnTopHint);
    }

    QStringList Lines() const { return Memo1->toPlainText().split('\n', Qt::SkipEmptyParts); }

    void Design() override
    {
        SetCaption("Please enter an error description");
        Label1->setText("<b>Korvel has encountered an error.</b><br>What were you doing at the time of this error?<br>"
                        "Please enter a short description to help us diagnose the problem.");
        Button1->setText("&Close");
        Button1->SetOnClick([this] { SetModalResult(mrOk); });
        SetCancelButton(Button1);
        SetActiveControl(Memo1);
        auto *below = new QHBoxLayout;
        below->addWidget(pnlRemainingTime, 1);
        below->addWidget(Button1);
        auto *column = new QVBoxLayout(this);
        column->setContentsMargins(16, 16, 16, 12);
        column->setSpacing(10);
        column->addWidget(Label1);
        column->addWidget(Memo1, 1);
        column->addLayout(below);
        resize(fontMetrics().averageCharWidth() * 80, fontMetrics().height() * 16);
    }

    void FormShow() override
    {
        TBForm::FormShow();
        Memo1->setTabChangesFocus(true);
        On(Memo1, &QPlainTextEdit::textChanged, [this] {
            if (FShownSeconds < LastExtension)
                FCountdown = Patience;
        });
        On(CloseTimer, &QTimer::timeout, [this] {
            ++FShownSeconds;
            --FCountdown;
            ShowRemaining();
            if (FCountdown <= 0)
                SetModalResult(mrOk);
        });
        ShowRemaining();
        CloseTimer->start(1000);
    }

    void FormClose(TCloseAction &action) override
    {
        CloseTimer->stop();
        TBForm::FormClose(action);
    }

private:
    void ShowRemaining()
    {
        pnlRemainingTime->setText(QString("Seconds remaining before this screen closes: %1").arg(FCountdown));
    }

    int FCountdown = Patience, FShownSeconds = 0;
    QLabel *Label1 = Own<QLabel>("Label1");
    QPlainTextEdit *Memo1 = Own<QPlainTextEdit>("Memo1");
    QLabel *pnlRemainingTime = Own<QLabel>("pnlRemainingTime");
    TJexButton *Button1 = Own<TJexButton>("Button1");
    QTimer *CloseTimer = Own<QTimer>("CloseTimer");
};
} // namespace

QStringList AskErrorDescription()
{
    const auto dialog = MakeDialog<Tfrmdebug>();
    dialog->ShowModal();
    return dialog->Lines();
}
