#include "desktop/workstation/UpdatePrompt.h"

#include "controls/fields/JexButton.h"
#include "desktop/workstation/Updates.h"
#include "foundation/values/DateTime.h"
#include "foundation/values/Formats.h"
#include "platform/forms/Form.h"
#include "platform/forms/Style.h"
#include "platform/forms/Timer.h"
#include "platform/system/Processes.h"

#include <QFileInfo>
#include <QHBoxLayout>
#include <QLabel>
#include <QListWidget>
#include <QPainter>
#include <QVBoxLayout>

namespace
{
// A message that stays in front, with its buttons in a row.
class TfrmWarning : public TForm
{
public:
    TfrmWarning(const QString &text, const QStringList &captions)
    {
        setObjectName("frmWarning");
        setWindowFlag(Qt::WindowStaysOnTopHint);
        SetCaption("Korvel Update");
        SetPosition(TPosition::ScreenCenter);
        auto *layout = new QVBoxLayout(this);
        const int margin = Scaled(20, this);
        layout->setContentsMargins(margin, margin, margin, margin);
        layout->setSpacing(margin);
        layout->addWidget(new QLabel(text, this));
        layout->addWidget(new QLabel(DateTimeText(DateTime::Now()), this), 0, Qt::AlignCenter);
        auto *buttons = new QHBoxLayout;
        layout->addLayout(buttons);
        buttons->addStretch();
        for (int i = 0; i < captions.size(); ++i) {
            auto *button = new TJexButton(this);
            button->setText(captions[i]);
            button->SetOnClick([this, i] { SetModalResult(i == 0 ? mrOk : mrCancel); });
            button->setDefault(i == 0);
            buttons->addWidget(button);
        }
        buttons->addStretch();
    }

protected:
    void paintEvent(QPaintEvent *) override
    {
        QPainter painter(this);
        painter.setPen(QPen(QColor(Look::Accent), 2));
        painter.drawRect(rect().adjusted(5, 5, -5, -5));
    }
};

// The other copies of the program that the update replaces.
QList<qint64> OtherCopies()
{
    return ProcessesOf(QFileInfo(Updater()).path() + "/korvel");
}

class TFormAppsRunning : public TForm
{
public:
    TFormAppsRunning()
    {
        setObjectName("FormAppsRunning");
        setWindowFlag(Qt::WindowStaysOnTopHint);
        SetCaption("Applications Must Be Closed");
    }
    void Design() override
    {
        auto *layout = new QVBoxLayout(this);
        layout->addWidget(lblExplanation);
        layout->addWidget(lbApplications);
        layout->addStretch();
        auto *buttons = new QHBoxLayout;
        layout->addLayout(buttons);
        buttons->addStretch();
        const std::tuple<TJexButton *, const char *, std::function<void()>> captions[] = {
            {btnContinue, "C&ontinue", [this] { SetModalResult(mrOk); }},
            {btnCloseAll, "Close &All", [] { std::ranges::for_each(OtherCopies(), RequestClose); }},
            {btnCancel, "&Cancel", [this] { SetModalResult(mrCancel); }}};
        for (const auto &[button, caption, click] : captions) {
            button->setText(caption);
            button->SetOnClick(click);
            buttons->addWidget(button);
        }
        btnContinue->setDefault(true);
        SetCancelButton(btnCancel);
        FTimer.SetInterval(1000);
        FTimer.OnTimer = [this] {
            Refresh();
            BringToFront();
        };
    }
    void FormShow() override
    {
        Refresh();
        FTimer.SetEnabled(true);
    }

private:
    void Refresh()
    {
        const QList<qint64> others = OtherCopies();
        if (others != FShown) {
            FShown = others;
            const int row = lbApplications->currentRow();
            lbApplications->clear();
            for (const qint64 process : others)
                lbApplications->addItem(QString("Korvel Application (process %1)").arg(process));
            lbApplications->setCurrentRow(std::min(row, lbApplications->count() - 1));
        }
        lblExplanation->setText(
            others.isEmpty()
                ? "All dependent applications have been closed.\n\nClick \"Continue\" to proceed with the update."
                : "The following applications are running and must be closed prior to running the update.");
        lbApplications->setVisible(!others.isEmpty());
        btnContinue->setEnabled(others.isEmpty());
        btnCloseAll->setEnabled(!others.isEmpty());
        if (others.isEmpty())
            btnContinue->setFocus();
    }

    QLabel *lblExplanation = Own<QLabel>("lblExplanation");
    QListWidget *lbApplications = Own<QListWidget>("lbApplications");
    TJexButton *btnContinue = Own<TJexButton>("btnContinue");
    TJexButton *btnCloseAll = Own<TJexButton>("btnCloseAll");
    TJexButton *btnCancel = Own<TJexButton>("btnCancel");
    QList<qint64> FShown;
    TTimer FTimer;
};
} // namespace

bool AskToInstallUpdate(const QString &laterCaption)
{
    const auto prompt = MakeDialog<TfrmWarning>(
        "Your System Administrator has upgraded your system and you need a new Korvel client.\n\n"
        "Please click the Install New Version Now button to install the update.\n\nNOTE\n\n"
        "It is recommended that you close all other applications before installing the Korvel update.\n"
        "You must close applications such as Microsoft Outlook which use Korvel components before proceeding.",
        QStringList{"Install New Version Now", laterCaption});
    while (prompt->ShowModal() == mrOk)
        if (OtherCopies().isEmpty() || MakeDialog<TFormAppsRunning>()->ShowModal() == mrOk)
            return true;
    return false;
}

void ShowWaitForUpdate()
{
    MakeDialog<TfrmWarning>("Your System Administrator has upgraded your system and a new Korvel client will be\n"
                            "installed as soon as all Citrix users have logged off.\n\n"
                            "Please click the button below so that the required update can take place.",
                            QStringList{"E&xit and wait for update"})
        ->ShowModal();
}
