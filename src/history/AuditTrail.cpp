#include "foundation/database/SqlText.h"
#include "history/history.h"
#include "platform/forms/Style.h"
#include "screens/bases/BaseViewGridForm.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"

#include <QVBoxLayout>
#include <map>

namespace
{
const std::map<QString, const char *> RecordTexts = {
    {"EM", "Employee master record "}, {"CM", "Customer master record "}, {"BP", "Customer master record "},
    {"DV", "Division master record "}, {"CT", "Contact master record "},  {"CR", "Call Report record "},
    {"AV", "Vendor record "},          {"OM", "Order master record "},    {"OA", "Assignment record "},
    {"PM", "Assignment record "},      {"PS", "Assignment record "},      {"PR", "Payroll Tax Group Audit Trail"},
    {"DP", "Department Audit Trail"},  {"UM", "Quillon Audit Trail"}};

// "View Audit Trail": who has entered a record, and who has changed it.
class TfrmAuditTrail : public TBaseViewGridForm
{
public:
    TfrmAuditTrail()
    {
        SetScreenID("HT01");
        FSelectMenuItem->SetVisible(false);
        resize(Scaled(840, this), Scaled(420, this));
    }

    void Design() override
    {
        auto *layout = dynamic_cast<QVBoxLayout *>(Content()->layout());
        lblCreated->setMargin(Scaled(6, this));
        lblCreated->setWordWrap(true);
        layout->insertWidget(0, lblCreated);
    }

    void Open(const QString &context, const QString &key)
    {
        FKey = context + key;
        SetTitle("View Audit Trail");
        SetScreenContext(context);
        const bool ofMatch = context == u"UM";
        viewGridSQL->SetJexSQLProcedure(ofMatch ? "GRID_vwQuillonAudit" : "GRID_vwHistorySystem");
        viewGridSQL->SetJexSQLParameters(ofMatch ? Sql("?", key) : Sql("?, ?", context, key));
    }
    void ShowDates(const QString &context, const TRecordDates &dates)
    {
        const auto record = RecordTexts.find(context);
        const QString name = QString(record == RecordTexts.end() ? "" : record->second).trimmed();
        lblCreated->setText(dates.Created.isEmpty() // not every record keeps its dates: the list says what is known
                                ? name
                                : QString("%1 was created on %2 by %3. %4")
                                      .arg(name, dates.Created, dates.CreatedBy,
                                           dates.Modified.isEmpty() ? QString("Record has never been modified.")
                                                                    : "Record was modified on " + dates.Modified));
    }
    bool Shows(const QString &context, const QString &key) const { return FKey == context + key; }

    void FormShow() override
    {
        TBaseViewGridForm::FormShow();
        viewGridSQL->RefreshSQL();
    }
    void CalledAgain() override { mnuRefreshClick(); }
    void mnuSelectClick() override {}
    void EnableDisable() override
    {
        TBaseViewGridForm::EnableDisable();
        const int count = viewGridSQL->GetRowCount();
        StatusBar1->SetText(QString("%1 audit %2 displayed").arg(count).arg(count == 1 ? "entry" : "entries"));
    }
    void FormClose(TCloseAction &action) override
    {
        if (viewGridSQL->CancelGrid())
            action = TCloseAction::None;
        else
            TBaseViewGridForm::FormClose(action);
    }

    QLabel *lblCreated = Own<QLabel>("lblCreated");

private:
    QString FKey;
};

const ScreenEntered Entered(
    {.Loader = TLoader::LoadAuditTrailForm,
     .ScreenID = "HT01",
     .Open =
         [](const TOpenRequest &request) {
             const auto &[key, context, dates, modal, expect] = request;
             if (auto *audit = OpenInQueue<TfrmAuditTrail>([&](auto &open) { return open.Shows(context, key); },
                                                           [&](auto &made) { made.Open(context, key); }))
                 audit->ShowDates(context,
                                  {.Created = dates.value(0), .Modified = dates.value(1), .CreatedBy = dates.value(2)});
         },
     .Sample = {.Key = "00000004", .Context = "EM", .More = {"1/5/2026 9:15:00 AM", "", "RUTH"}},
     .Of = KeyOfContext});
} // namespace

void LoadAuditTrailForm(const QString &context, const QString &key, const TRecordDates &dates)
{
    OpenScreen(TLoader::LoadAuditTrailForm,
               {.Key = key, .Context = context, .More = {dates.Created, dates.Modified, dates.CreatedBy}});
}
