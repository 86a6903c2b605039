#include "desktop/window/About.h"

#include "controls/Hooks.h"
#include "controls/fields/JexButton.h"
#include "foundation/Globals.h"
#include "foundation/database/Database.h"
#include "foundation/database/Settings.h"
#include "foundation/services/Files.h"
#include "foundation/services/Paths.h"
#include "foundation/user/LoginSettings.h"
#include "foundation/user/User.h"
#include "platform/forms/Handler.h"
#include "platform/forms/Style.h"
#include "platform/system/OpenUrl.h"
#include "screens/bases/BForm.h"

#include <QCoreApplication>
#include <QFontDatabase>
#include <QHBoxLayout>
#include <QLabel>
#include <QPlainTextEdit>
#include <QScreen>
#include <QVBoxLayout>

#include <sql.h>

#include <sqlext.h>

namespace
{
class TfrmAbout : public TBForm
{
public:
    QLabel *lblNotice = Own<QLabel>("lblNotice");
    QPlainTextEdit *memInfo = Own<QPlainTextEdit>("memInfo");
    TJexButton *btnUserFolder = Own<TJexButton>("btnUserFolder");
    TJexButton *btnDatabaseFolder = Own<TJexButton>("btnDatabaseFolder");
    TJexButton *btnClose = Own<TJexButton>("btnClose");
    TJexButton *btnHelp = Own<TJexButton>("btnHelp");

    void Design() override
    {
        setObjectName("frmAbout");
        setMinimumSize(Scaled(600, this), Scaled(483, this));
        auto *column = new QVBoxLayout(this);
        column->setContentsMargins(16, 16, 16, 12);
        column->setSpacing(12);
        column->addWidget(lblNotice);
        column->addWidget(memInfo, 1);
        auto *buttons = new QHBoxLayout;
        column->addLayout(buttons);
        const auto add = [&](TJexButton *button, const char *caption, std::function<void()> click) {
            button->setText(caption);
            button->SetOnClick(std::move(click));
            buttons->addWidget(button);
        };
        add(btnUserFolder, "Explore &User Folder", [] { ShowFolder(GetReadWritePathUser()); });
        add(btnDatabaseFolder, "Explore &Database Folder", [] { ShowFolder(db1->ReadWritePathConfigUserDSN()); });
        buttons->addStretch();
        add(btnClose, "&Close", [this] { SetModalResult(mrCancel); });
        add(btnHelp, "&Help", [this] { Fire(ControlHooks::ShowHelp, Caption()); });
        btnClose->setDefault(true);
        memInfo->setReadOnly(true);
        memInfo->setLineWrapMode(QPlainTextEdit::NoWrap);
        memInfo->setFont(QFontDatabase::systemFont(QFontDatabase::FixedFont));
    }

    void FormCreate() override
    {
        TBForm::FormCreate();
        SetCaption("About " + gKorvelName);
        lblNotice->setText(ReplaceApplicationDate(gKorvelVersion + "\nCopyright \u00a9 2019 Korvel", "2019"));
        memInfo->setPlainText(Lines().join(u'\n'));
        int longest = 0;
        for (const QString &line : Lines())
            longest = std::max(longest, QFontMetrics(memInfo->font()).horizontalAdvance(line));
        resize(std::min(longest + Scaled(80, this), screen()->availableGeometry().width() - 60), minimumHeight());
    }

private:
    static QStringList Lines()
    {
        const auto line = [](const char *label, const QString &value) {
            return QString::fromLatin1(label).leftJustified(22) + value;
        };
        const QString rebuild = db1->ConfigSysReadString(Setting::RebuildFullTextIndexes);
        const char *fullText = rebuild == u"0"   ? "Manual index updates by System Admin only (0)"
                               : rebuild == u"1" ? "Index automatically updated after each insert (1)"
                                                 : "Index updated only just before running Fennick (2)";
        return {
            line("Database Version:", User.DataBaseVersion),
            line("Executable Version:", QCoreApplication::applicationVersion()),
            {},
            line("Full Text Search Key:", fullText),
            line("Sql Server Version:", db1->GetInfoString(SQL_DBMS_VER)),
            {},
            line("Korvel Version:", gKorvelName),
            line("Build:", gKorvelBuild),
            line("Executable:", QCoreApplication::applicationFilePath()),
            line("Payroll Tax Version:", db1->ExecuteCommand("EXEC  CFG_CONFIGURATION_SELECT_CORE 'C'")),
            {},
            line("Data Source:", QString("%1 (%2/%3)").arg(User.DataSourceName, User.ServerName, User.DatabaseName)),
            line("User:", User.ID),
            line("Branch:", User.branch_id),
            {},
            line("User Config Path:", GetReadWritePathUser()),
            line("Database Info Path:", db1->ReadWritePathConfigUserDSN())};
    }
};
} // namespace

void ShowAboutForm()
{
    MakeDialog<TfrmAbout>()->ShowModal();
}
