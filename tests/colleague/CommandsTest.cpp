#include "controls/fields/JexxEdit.h"
#include "controls/grids/JexGridSQL.h"
#include "controls/layout/JexPopupMenu.h"
#include "foundation/services/Logs.h"
#include "foundation/user/User.h"
#include "platform/forms/Handler.h"
#include "platform/forms/SmoothMenu.h"
#include "platform/net/Mail.h"
#include "screens/bases/BaseScrollForm.h"
#include "screens/bases/RecordForm.h"
#include "support/AgencyTest.h"

#include <QDirIterator>
#include <QRegularExpression>
#include <numeric>

// Every command of every screen that deletes, voids, approves or moves what a row shows is run, and must have compared
// the row with the database before it writes. A command that forgets it is named here (docs/map.md, "Act on what is
// shown").

namespace
{
struct TOpenRecord : TRecordForm {
    using TRecordForm::SaveAndStayOpen;
};

class CommandsTest : public AgencyTest
{
protected:
    CommandsTest()
    {
        db1->ExecuteCommand("UPDATE CFG_UserProfile SET IsBillingEdit = 1, IsPayrollEdit = 1 WHERE User_ID = 'RUTH' "
                            "EXECUTE SECURITY_ROLES");
        LogIn("RUTH");
        Replace(MailHook, [](const TMail &, bool) {});
        Replace(OnAskedInTransaction, [] {}); // there is one around each command, to be taken back
        Replace(MessageBoxHook, [this](const TMessageBox &box) -> std::optional<int> {
            EXPECT_FALSE(box.Text.contains("changed this since")) << qPrintable(FCaption + ": " + box.Text);
            return box.Buttons & mbYes ? mrYes : mrOk;
        });
        Replace(OnModalShown, [this](TForm &dialog) {
            if (const auto work = std::exchange(FWork, {}))
                work(dialog);
            dialog.SetModalResult(mrCancel);
        });
    }

    // What they write doesn't hang on what is shown.
    inline static const QStringList Known = {"Remove from Hot List"};

    struct TCommand {
        QString Caption;
        std::function<void()> Run;
    };
    static std::vector<TCommand> CommandsOf(TForm &form)
    {
        static const QRegularExpression acts(
            "^(Delete|Remove|Void|Approve|Unapprove|Post|Move|Reset|Write Off|Recover|Under Payment|"
            "Release|Merge|Cancel|Change|Convert|Transfer|Complete|Mark|Roll|Rollback|Recast|Reprint|Reverse|Undo|"
            "Take Back|Select Voided|Close .)\\b");
        std::vector<TCommand> commands;
        const auto add = [&](QString caption, const std::function<void()> &run) {
            if (acts.match(caption.remove(u'&')).hasMatch())
                commands.push_back({caption, run});
        };
        for (TJexPopupMenu *menu : form.All<TJexPopupMenu>()) {
            Guarded([&] { Fire(menu->OnPopup); });
            for (QAction *item : menu->actions())
                if (item->isEnabled() && item->isVisible() && !item->menu())
                    add(item->text(), [item] { item->trigger(); });
        }
        for (TJexSmoothMenu *menu : form.All<TJexSmoothMenu>())
            for (const auto &item : menu->Items())
                if (item->Enabled() && item->Visible())
                    add(item->PlainCaption().left(1).toUpper() + item->PlainCaption().mid(1),
                        [menu, &item] { menu->Click(item.get()); });
        return commands;
    }

    // Who leaves a list open over night isn't told that somebody has changed it.
    static void ExpectTheSameTomorrow(const TForm &form, const char *name)
    {
        constexpr int day = 86400;
        MoveClock(day);
        for (const TJexGridSQL *list : form.All<TJexGridSQL>()) {
            std::vector<int> rows(std::size_t(list->GetRowCount()));
            std::iota(rows.begin(), rows.end(), 1);
            EXPECT_NO_THROW(list->ExpectAsShown(rows)) << name;
        }
        MoveClock(-day);
    }

    // Runs the n-th command on the first row of each list; false when there are no more.
    bool RunNext(TForm &form, std::size_t n, const char *name)
    {
        Serve();
        if (n == 0)
            ExpectTheSameTomorrow(form, name);
        for (TJexGridSQL *list : form.All<TJexGridSQL>())
            if (list->GetRowCount() > 0) {
                if (const int box = list->Metrics().FirstCheckboxColumn(); box > 0)
                    list->Tick(list->Metrics().GetColumn(box)->FName, true, 1);
                list->SetRow(1);
            }
        const std::vector<TCommand> commands = CommandsOf(form);
        if (n >= commands.size())
            return false;
        const QString &caption = commands[n].Caption, mark = "--- " + caption;
        const auto *screen = dynamic_cast<TBaseScrollForm *>(&form);
        const bool isLocked = screen && screen->Locked(); // nobody else changes it
        FCaption = name + (": " + caption);
        LogCmd(mark);
        db1->BeginTransaction();
        Guarded(commands[n].Run);
        Serve();
        Guarded([] { db1->RollBack(); });
        QStringList lines = InternalLog();
        const auto begin = std::ranges::find_if(lines.rbegin(), lines.rend(),
                                                [&](const QString &line) { return line.endsWith(mark); });
        lines.erase(lines.begin(), begin.base());
        for (const QString &line : lines) {
            if (isLocked || Known.contains(caption) || line.contains("REPEATABLE READ"))
                break;
            if (Writes(line)) {
                ADD_FAILURE() << name << ", \"" << qPrintable(caption)
                              << "\" writes without looking again: " << qPrintable(line.section('[', 1).left(160));
                break;
            }
        }
        return true;
    }

    static bool Writes(const QString &line)
    {
        static const QRegularExpression statement(
            "command \\[\\s*(?:SET NOCOUNT ON\\s+)?(UPDATE|DELETE|INSERT|EXEC|EXECUTE)\\s+(?:INTO\\s+|FROM\\s+)?(\\w+)",
            QRegularExpression::CaseInsensitiveOption);
        const auto match = statement.match(line);
        if (!match.hasMatch() || match.captured(2).startsWith("CFG_", Qt::CaseInsensitive))
            return false;
        return !match.captured(1).startsWith("EXEC", Qt::CaseInsensitive) ||
               WritingProcedures().contains(match.captured(2).toUpper());
    }
    static const QSet<QString> &WritingProcedures()
    {
        static const QSet<QString> names = [] {
            static const QRegularExpression writes(
                "\\b(INSERT INTO|INSERT|UPDATE|DELETE|DELETE FROM)\\s+dbo\\.(?!CFG_)",
                QRegularExpression::CaseInsensitiveOption);
            QSet<QString> found;
            QDirIterator files(KORVEL_SOURCE_DIR "/database/procedures", {"*.sql"}, QDir::Files,
                               QDirIterator::Subdirectories);
            while (files.hasNext()) {
                QFile file(files.next());
                if (file.open(QFile::ReadOnly) && writes.match(QString::fromUtf8(file.readAll())).hasMatch())
                    found << QFileInfo(file.fileName()).completeBaseName().toUpper();
            }
            return found;
        }();
        return names;
    }

    // Changes the same text several times; true when it was saved more than once.
    bool SavesAgain(TForm &form, const char *name)
    {
        for (int time = 0;; ++time) {
            Serve();
            if (time == 3 || !std::ranges::count(OpenForms(), &form) || !form.isVisible() ||
                form.ModalResult() != mrNone)
                return time > 1;
            for (TJexSmoothMenu *menu : form.All<TJexSmoothMenu>())
                if (TMenuItem *edit = menu->MenuItemByCaption("Edit", true); edit && edit->Enabled() && edit->Visible())
                    menu->Click(edit);
            const auto fields = form.All<TJexxEdit>();
            const auto field = std::ranges::find_if(fields, [](const TJexxEdit *edit) {
                return typeid(*edit) == typeid(TJexxEdit) && !edit->isHidden() && edit->isEnabled() &&
                       !edit->BoxIsReadOnly() && edit->A_IncludeWhenSave && edit->GetEditText().size() > 3;
            });
            if (field == fields.end())
                return false;
            FCaption = QString("%1, %2").arg(name, Name(*field));
            (*field)->SetEditText((*field)->GetEditText().chopped(1) + QChar('a' + time));
            Guarded([&] {
                if (auto *record = dynamic_cast<TRecordForm *>(&form))
                    (record->*&TOpenRecord::SaveAndStayOpen)();
                else
                    Press(Qt::Key_F9);
            });
        }
    }

    // Opens a screen for its sample, does something there, and closes it.
    void Visit(const TScreenEntry &entry, const std::function<void(TForm &)> &work)
    {
        const std::vector<TForm *> before = OpenForms();
        FWork = work;
        Guarded([&] { entry.Open(entry.Sample); });
        Serve();
        if (std::exchange(FWork, {}) && OpenForms().size() > before.size())
            work(*OpenForms().back());
        for (TForm *form : std::vector(OpenForms()))
            if (std::ranges::find(before, form) == before.end())
                form->Free();
        Serve();
        TakeShown();
    }

    std::function<void(TForm &)> FWork;
    QString FCaption; // of the command that runs
};

TEST_F(CommandsTest, LookAgainBeforeTheyWrite)
{
    int run = 0;
    for (const TScreenEntry &entry : std::vector(RegisteredScreens())) {
        if (entry.IsCommand)
            continue;
        bool more = true;
        for (std::size_t n = 0; more; ++n) {
            more = false;
            Visit(entry, [&](TForm &form) { more = RunNext(form, n, NameOf(entry.Loader)); });
            run += more;
        }
    }
    printf("%d commands\n", run);
    EXPECT_GT(run, 30);
}

TEST_F(CommandsTest, WhoSavesAgainIsNotTakenForAColleague)
{
    static const QRegularExpression writesFiles("Export|Print");
    int screens = 0;
    for (const TScreenEntry &entry : std::vector(RegisteredScreens()))
        if (!entry.IsCommand && !QString(NameOf(entry.Loader)).contains(writesFiles))
            Visit(entry, [&](TForm &form) { screens += SavesAgain(form, NameOf(entry.Loader)); });
    EXPECT_GT(screens, 15);
}
} // namespace
