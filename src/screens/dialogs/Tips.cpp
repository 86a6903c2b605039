#include "screens/dialogs/Tips.h"

#include "controls/fields/JexButton.h"
#include "foundation/services/Paths.h"
#include "foundation/user/Security.h"
#include "foundation/user/User.h"
#include "platform/system/IniFile.h"
#include "screens/bases/BForm.h"
#include "screens/register/WindowQueue.h"

#include <QCheckBox>
#include <QLabel>
#include <QRandomGenerator>
#include <QVBoxLayout>

namespace
{
class TTipsForm : public TBForm
{
public:
    TTipsForm(const QStringList &tips, const QString &caption) : FTips(tips)
    {
        setObjectName("TipsForm");
        SetCaption(caption);
        SetScreenID("UT18");
    }

    void Design() override
    {
        QFont large = font();
        large.setPointSizeF(large.pointSizeF() * 1.3);
        large.setBold(true);
        TipTitleLbl->setFont(large);
        TipTitleLbl->setText("Did you know...");
        TipLbl->setWordWrap(true);
        TipLbl->setTextFormat(Qt::PlainText);
        TipLbl->setAlignment(Qt::AlignTop);
        TipLbl->setMinimumSize(fontMetrics().averageCharWidth() * 60, fontMetrics().height() * 6);
        auto *panel = new QWidget(this);
        panel->setAutoFillBackground(true);
        panel->setPalette(QPalette(panel->palette().color(QPalette::WindowText), QColor(0xFF, 0xFF, 0xE1)));
        auto *text = new QVBoxLayout(panel);
        text->setContentsMargins(18, 14, 18, 14);
        text->addWidget(TipTitleLbl);
        text->addWidget(TipLbl, 1);

        StartupChk->setText("&Show tips at startup");
        StartupChk->setChecked(ShowTipsAtStartup());
        NextBtn->setText("&Next Tip");
        NextBtn->SetOnClick([this] { NextTip(); });
        NextBtn->setEnabled(FTips.size() > 1);
        OkBtn->setText("&OK");
        OkBtn->setDefault(true);
        OkBtn->SetOnClick([this] { bExitClick(); });
        SetCancelButton(OkBtn);
        SetActiveControl(OkBtn);
        auto *below = new QHBoxLayout;
        below->addWidget(StartupChk, 1);
        below->addWidget(NextBtn);
        below->addWidget(OkBtn);
        auto *column = new QVBoxLayout(this);
        column->addWidget(panel, 1);
        column->addLayout(below);
        NextTip();
    }

    void FormClose(TCloseAction &action) override
    {
        TIniFile(WorkFile()).WriteBool("ShowTipAtStartup", User.ID, StartupChk->isChecked());
        TBForm::FormClose(action);
        action = TCloseAction::Free;
    }

private:
    // Another one than the last.
    void NextTip()
    {
        if (FTips.isEmpty())
            return;
        const int others = int(FTips.size()) - (FCurrent >= 0 ? 1 : 0);
        const int next = others > 0 ? QRandomGenerator::global()->bounded(others) : 0;
        FCurrent = FCurrent >= 0 && others > 0 && next >= FCurrent ? next + 1 : next;
        TipLbl->setText(FTips[FCurrent]);
    }

    QStringList FTips;
    int FCurrent = -1;
    QLabel *TipTitleLbl = Own<QLabel>("TipTitleLbl");
    QLabel *TipLbl = Own<QLabel>("TipLbl");
    QCheckBox *StartupChk = Own<QCheckBox>("StartupChk");
    TJexButton *NextBtn = Own<TJexButton>("NextBtn");
    TJexButton *OkBtn = Own<TJexButton>("OkBtn");
};
} // namespace

void ShowTips(const QStringList &tips, const QString &caption)
{
    if (auto *open = g_wq.FindForm<TTipsForm>())
        g_wq.ShowForm(open);
    else
        MakeForm<TTipsForm>(tips, caption)->Show();
}

QStringList ShippedTips()
{
    const TIniFile file(GetReadOnlyPathApplication() + "Tips.ini");
    QStringList tips;
    for (const QString &name : file.ReadSection("Tips"))
        tips << file.ReadString("Tips", name).replace("\\n", "\n");
    return tips;
}

bool ShowTipsAtStartup()
{
    return Allows("UT18") && TIniFile(WorkFile()).ReadBool("ShowTipAtStartup", User.ID, true);
}
