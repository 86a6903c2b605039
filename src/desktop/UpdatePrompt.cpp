#include "desktop/UpdatePrompt.h"

#include "controls/JexButton.h"
#include "foundation/DateTime.h"
#include "foundation/Formats.h"
#include "platform/forms/Form.h"
#include "platform/forms/Style.h"
#include "platform/forms/Timer.h"
#include "platform/system/SystemInfo.h"

#include <QCoreApplication>
#include <QFile>
#include <QHBoxLayout>
#include <QLabel>
#include <QListWidget>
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
        auto *label = new QLabel(text, this);
        label->setWordWrap(true);
        label->setMinimumWidth(Scaled(420, this));
        layout->addWidget(label);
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
};

// The other copies of this program that are running: their file is the one that the update replaces.
QStringList OtherCopies()
{
    const QString program = QCoreApplication::applicationDirPath() + "/korvel";
    QStringList others;
    for (const QString &process : RunningProcesses()) {
        const QString id = process.section(u' ', -1);
        if (id.toLongLong() != QCoreApplication::applicationPid() &&
            QFile::symLinkTarget("/proc/" + id + "/exe") == program)
            others << QStringLiteral("Korvel Application (%1)").arg(id);
    }
    return others;
}

class TFormAppsRunning : public TForm
{
public:
    TFormAppsRunning()
    {
        setObjectName("FormAppsRunning");
        setWindowFlag(Qt::WindowStaysOnTopHint);
        SetCaption("Applications Must Be Closed");
        auto *layout = new QVBoxLayout(this);
        layout->addWidget(
            new QLabel("The following applications are running and must be closed prior to running the update.", this));
        layout->addWidget(FList);
        auto *buttons = new QHBoxLayout;
        layout->addLayout(buttons);
        buttons->addStretch();
        buttons->addWidget(FContinue);
        buttons->addWidget(FCancel);
        FContinue->setText("Continue");
        FContinue->setDefault(true);
        FContinue->SetOnClick([this] { SetModalResult(mrOk); });
        FCancel->setText("Cancel");
        FCancel->SetOnClick([this] { SetModalResult(mrCancel); });
        SetCancelButton(FCancel);
        FTimer.SetInterval(1000);
        FTimer.OnTimer = [this] { Refresh(); };
    }
    void FormShow() override
    {
        Refresh();
        FTimer.SetEnabled(true);
    }

private:
    void Refresh()
    {
        const QStringList others = OtherCopies();
        FList->clear();
        FList->addItems(others.isEmpty() ? QStringList{"All dependent applications have been closed."} : others);
        FContinue->setEnabled(others.isEmpty());
    }

    QListWidget *FList = Own<QListWidget>("Applications");
    TJexButton *FContinue = Own<TJexButton>("btnContinue"), *FCancel = Own<TJexButton>("btnCancel");
    TTimer FTimer;
};
} // namespace

bool AskToInstallUpdate(const QString &laterCaption)
{
    const auto prompt = MakeDialog<TfrmWarning>(
        QStringLiteral("Your System Administrator has upgraded your system and you need a new Korvel client.\n\n"
                       "Please click the Install New Version Now button to install the update.\n\nNOTE\n\n"
                       "It is recommended that you close all other applications before installing the Korvel update."),
        QStringList{"Install New Version Now", laterCaption});
    while (prompt->ShowModal() == mrOk)
        if (OtherCopies().isEmpty() || MakeDialog<TFormAppsRunning>()->ShowModal() == mrOk)
            return true;
    return false;
}

void ShowWaitForUpdate()
{
    MakeDialog<TfrmWarning>(
        QStringLiteral("Your System Administrator has upgraded your system and a new Korvel client will be installed "
                       "as soon as all Citrix users have logged off.\n\nPlease click the button below so that the "
                       "required update can take place."),
        QStringList{"E&xit and wait for update"})
        ->ShowModal();
}
