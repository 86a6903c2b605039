#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexxEdit.h"
#include "controls/grids/JexGridSQL.h"
#include "controls/layout/JexPopupMenu.h"
#include "controls/layout/Page.h"
#include "controls/layout/WindowLib.h"
#include "controls/services/LogStatus.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/services/BillingRoutines.h"
#include "foundation/user/User.h"
#include "foundation/values/Money.h"
#include "platform/Exception.h"
#include "platform/forms/Cursor.h"
#include "receivables/InvoiceEmail.h"
#include "receivables/Invoices.h"
#include "reports/reports.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"
#include "screens/shared/Act.h"

#include <QFile>
#include <QRadioButton>
#include <QTemporaryDir>
#include <deque>

// Invoices go out in groups of one form and one way of delivery. Each is kept as it was sent.

namespace
{
enum Mode { Print, Reprint, Recast };

const char *const Grouping =
    "Invoices are grouped together by the handling code and the type of form specified in the template so that there is no need to change paper forms during the printing of the group of invoices. If the delivery code is set to EML - Email Invoice, the invoices will be sent via email.";

// 123 is IVC000000000123.
QString InvoiceNumber(const QString &typed)
{
    const QString text = typed.trimmed().toUpper();
    return text.isEmpty() || text.startsWith("IVC") ? text : "IVC" + (QString(15, u'0') + text).right(12);
}

class TDlgDynamicsBackOffice : public TBaseOKCancelForm
{
public:
    TDlgDynamicsBackOffice() { SetScreenID("BO01"); }
    void Initialize(int mode) { FMode = mode; }

    void Design() override
    {
        SetCaption("Korvel Back Office");
        resize(Scaled(860, this), Scaled(560, this));
        Page page(Content());
        page.Add(lbTitle);
        page.Add(lbExplain);
        lbExplain->setWordWrap(true);
        QFont large = lbTitle->font();
        large.setPointSizeF(large.pointSizeF() * 1.4);
        lbTitle->setFont(large);
        Page &range = page.Panel(FRange).Column(); // its long captions would push those of the other panel away
        range.Add(dfInvoiceBegin, "Beginning Invoice Number").Length(15).NotSaved().OnExit([this] { Complete(); });
        range.Add(dfInvoiceEnd, "Ending Invoice Number").Length(15).NotSaved().OnExit([this] { Complete(); });
        Page &print = page.Panel(FPrint);
        Page &options = print.Row();
        options.Add(pdcmbPrinters, "Print To").NotSaved();
        options.Add(rbPortrait, "Portrait");
        options.Add(rbLandscape, "Landscape");
        options.Add(pdckPreview, "Preview").NotSaved();
        print.Add(GridInvoicePrint);
        rbPortrait->setChecked(true);
        pdckPreview->SetChecked(true);
        GridInvoicePrint->SetJexSQLProcedure("GRID_INVOICE_PRINT_EX");
        GridInvoicePrint->SetJexSQLParameters("-1");
        GridInvoicePrint->OnClick = [this] { EnableDisable(); };
        GridInvoicePrint->OnDblClick = [this] { mnuMain->Click(mnuMain->SaveMenu()); };
        auto *menu = Own<TJexPopupMenu>("PopupMenu1");
        menu->Add(
            "Mark as Printed/Emailed", [this] { MarkAsSent(); }, "mnuMark");
        GridInvoicePrint->PopupMenu = menu;
    }
    void FormShow() override
    {
        TBaseOKCancelForm::FormShow();
        FillPrinterCombo(*pdcmbPrinters);
        if (FMode == Print)
            return ShowGroups();
        const bool recast = FMode == Recast;
        lbTitle->setText(recast ? "Recast Brevane Invoice Line Items" : "Reprint Brevane Invoices");
        const QString what =
            recast ? QString("This will recast all line items for a given range of invoices.")
                   : QString("This will designate the given range of enhanced invoices for printing.\n\n") + Grouping;
        lbExplain->setText(
            what + "\n\nEnter the range of invoices you would like to " + (recast ? "recast." : "print.") +
            "  After entering and accepting this range, you will be taken to the Print Enhanced Invoice screen.");
        mnuMain->SaveMenu()->SetCaption(recast ? "Recast" : "Reprint");
        mnuMain->SaveMenu()->SetEnabled(User.IsBillingEdit);
        SetVisible(FPrint, false);
        resize(width(), Scaled(320, this)); // there is no list yet
        SetControlFocus(dfInvoiceBegin);
    }

protected:
    bool MayBeSaved() override { return StillAsShown(*GridInvoicePrint); } // a colleague may have printed them
    // The range that was entered, or the current group; the screen stays open for the next one.
    bool Finish() override
    {
        if (!FRange->isHidden()) {
            TakeRange();
            return false;
        }
        const bool any = GridInvoicePrint->GetRowCount() > 0;
        std::deque<RecordLock> locks; // mails are compared one by one when they leave
        if (any && !ByMail())
            for (const QString &branch : Branches())
                locks.emplace_back(*db1, "Invoice run",
                                   Cell("Reprint Key") + ' ' + Cell("Template Key") + ' ' + branch);
        try {
            if (any)
                Send();
        } catch (const Exception &error) {
            ShowMessageBox(
                {.Text = QString("Problem encountered while processing invoices for printing/emailing.\n\n") +
                         error.what()});
        }
        ShowGroups();
        return false;
    }

private:
    QString Cell(const char *column) const { return GridInvoicePrint->CellText(column); }
    bool ByMail() const { return !Cell("Delivery Method").startsWith("PRT"); }

    void ShowGroups()
    {
        if (!FRange->isHidden())
            resize(width(), Scaled(560, this));
        SetVisible(FRange, false);
        SetVisible(FPrint, true);
        lbTitle->setText("Print Enhanced Invoices");
        lbExplain->setText(QString("Prints dazzling customer-specific invoices using Crystal Reports\n\n") + Grouping);
        GridInvoicePrint->RefreshSQL();
        EnableDisable();
        SetControlFocus(GridInvoicePrint);
    }
    void EnableDisable()
    {
        const bool any = GridInvoicePrint->GetRowCount() > 0, mail = any && ByMail();
        mnuMain->SaveMenu()->SetCaption(mail ? "Send<br>Email" : "Print");
        mnuMain->SaveMenu()->SetEnabled(any && User.IsBillingEdit);
        for (QWidget *option : std::initializer_list<QWidget *>{pdcmbPrinters, rbPortrait, rbLandscape, pdckPreview})
            SetEnabled(option, !mail);
    }
    void Complete()
    {
        for (TJexxEdit *field : {dfInvoiceBegin, dfInvoiceEnd})
            field->SetEditText(InvoiceNumber(field->GetEditText()));
    }
    void TakeRange()
    {
        Complete();
        const QString first = dfInvoiceBegin->GetEditText(), last = dfInvoiceEnd->GetEditText();
        if (last.isEmpty() || first.isEmpty() || first > last)
            return SetControlFocus(last.isEmpty() ? dfInvoiceEnd : dfInvoiceBegin);
        TShown shown;
        QStringList changed;
        if (FMode == Recast) {
            shown.Read(
                *db1,
                Sql("SELECT COUNT(*) AS Lines, CONVERT(money, SUM(Units * Rate)) AS [New Amount] FROM INVOICE_RECAST "
                    "WHERE IsOpen = 1 AND DocumentKey BETWEEN ? AND ?",
                    first, last));
            if (!MayRecast(first, last))
                return;
            changed = db1->GetOneColumn(
                Sql("SELECT DISTINCT DocumentKey FROM INVOICE_RECAST WHERE IsOpen = 1 AND DocumentKey BETWEEN ? AND ?",
                    first, last),
                1);
        }
        StoreInTransaction(*db1, [&](Transaction &) {
            shown.Expect(*db1);
            db1->ExecuteCommand(Sql("EXECUTE INVOICE_RANGESET ?, ?, ?, ?", FMode == Recast ? "RECAST" : "REPRINT",
                                    first, last, User.ID));
            return true;
        });
        for (const QString &invoice : changed)
            ExecuteGLBatchPrepare(invoice, {}, {}, btARtoGL);
        ShowGroups();
    }

    // Shows which lines would get another rate, and asks: the new rate may be meant for one person of many, or for
    // later weeks only.
    static bool MayRecast(const QString &first, const QString &last)
    {
        QStringList lines;
        for (const TNamedRow &row :
             db1->Rows(Sql("SELECT DocumentKey, EmployeeName, Units, UnitRate, Rate FROM INVOICE_RECAST "
                           "WHERE IsOpen = 1 AND DocumentKey BETWEEN ? AND ? ORDER BY DocumentKey, SequenceKey",
                           first, last)))
            lines << QString("%1  %2: %3 hours at $%4 instead of $%5")
                         .arg(row.Text("DocumentKey"), row.Text("EmployeeName"), JexFormatCurr(row.Money("Units")),
                              JexFormatCurr(row.Money("Rate")), JexFormatCurr(row.Money("UnitRate")));
        const QStringList paid = db1->GetOneColumn(
            Sql("SELECT DISTINCT DocumentKey FROM INVOICE_RECAST WHERE IsOpen = 0 AND DocumentKey BETWEEN ? AND ?",
                first, last),
            1);
        const QString kept = paid.isEmpty()
                                 ? QString()
                                 : "\n\nThese invoices keep their rates, because they are paid at least in part. "
                                   "Adjust their lines:\n\n" +
                                       Listed(paid);
        if (lines.isEmpty()) {
            ShowMessageBox({.Text = kept.isEmpty() ? "These invoices have the present bill rates of their assignments."
                                                   : kept.trimmed()});
            return false;
        }
        return Confirmed("These lines will change:\n\n" + Listed(lines) + kept +
                             "\n\nDo you want to recast all of them? "
                             "To change only some, adjust their lines.",
                         mbNo);
    }

    // The group's invoices that the user may see: by the branches on them.
    QStringList Keys() const
    {
        return db1->GetOneColumn(
            Sql("SELECT DISTINCT RTRIM(V.DocumentKey) FROM V_Invoice V "
                "JOIN INVOICE_SEEN S ON S.DocumentKey = V.DocumentKey "
                "WHERE V.BPTemplateCode = ? AND V.invoice_delivery_method = ? AND V.IsPrintNeeded = ? ORDER BY 1",
                Cell("Template Key"), Cell("Delivery Method").section(u':', 0, 0), Cell("Reprint Key").toInt()),
            1);
    }

    // Those on the invoices of the run that the user may see: another office can print its own at the same time.
    QStringList Branches() const
    {
        return db1->GetOneColumn(Sql("SELECT DISTINCT RTRIM(L.BranchKey) FROM AR_INVOICE I "
                                     "JOIN INVOICE_SEEN S ON S.DocumentKey = I.DocumentKey "
                                     "JOIN AR_INVOICE_DETAIL L ON L.DocumentKey = I.DocumentKey "
                                     "WHERE I.BPTemplateCode = ? AND I.IsPrintNeeded = ?",
                                     Cell("Template Key"), Cell("Reprint Key").toInt()),
                                 1);
    }

    // Why invoices can't be printed with a template; empty when they can.
    static QString Fault(TJexReport &report, const QString &name)
    {
        if (name.isEmpty())
            return "An invoicing template that is required for printing is not available in your database.\n\nContact your system administrator for assistance.";
        try {
            report.Open();
        } catch (const Exception &error) {
            return QString(
                       "There was a problem reading the Crystal Reports template:\n\n%1\n\non your machine.  Please check to make sure that this file is\non your machine and available before trying to print invoices.\n\n%2")
                .arg(name + ".RPT", error.Message());
        }
        const QString selection = report.GetSelectionFormula();
        return selection.contains("V_EnhancedInvoiceDYN", Qt::CaseInsensitive) &&
                       !selection.contains("V_Invoice", Qt::CaseInsensitive)
                   ? "This invoice template is not compatible with the setting of the\n\n'Accounting\\BillingType'\n\n"
                     "System Configuration key.\n\nPlease either select a compatible template in the billing profile for this order\nor change the setting of the Korvel system configuration key."
                   : "";
    }

    // Of the invoices whose customers want several.
    static QMap<QString, int> Copies(int run)
    {
        QMap<QString, int> copies;
        for (const TNamedRow &row :
             db1->Rows(Sql("SELECT I.DocumentKey, P.InvoiceCopies FROM AR_INVOICE I "
                           "JOIN CustomerBillingProfile P ON P.BillingProfileKey = I.BillingProfileKey "
                           "WHERE I.IsPrintNeeded = ? AND P.InvoiceCopies > 1",
                           run)))
            copies[row.Text("DocumentKey")] = int(row.Number("InvoiceCopies"));
        return copies;
    }

    // The group is laid out once: for the archive, the e-mails and the printer.
    void Send()
    {
        const QStringList keys = Keys();
        if (keys.isEmpty())
            return;
        const QString run = Cell("Reprint Key"), code = Cell("Template Key"), name = Cell("Crystal Report Template");
        TJexReport report(name + ".RPT", "Enhanced Invoicing - " + code);
        if (const QString fault = Fault(report, name); !fault.isEmpty()) {
            ShowMessageBox({.Text = fault, .Type = TMsgType::Error});
            return;
        }
        SetBrevaneInvoiceInfo(report);
        report.SetSelectionFormula("{V_Invoice.DocumentKey} IN ['" + keys.join("','") + "']");
        report.Landscape = rbLandscape->isChecked();
        report.FCurrentPrinter = pdcmbPrinters->GetEditText();
        report.Copies = Copies(run.toInt());
        const QTemporaryDir folder;
        WritePdfs(report, folder.path());
        report.OnPrinted = [&](const ReportResult &printed) {
            QStringList done;
            for (const ReportResult::Section &invoice : printed.Sections)
                done << invoice.Key.trimmed();
            KeepInvoices(done, folder.path());
            MarkSent(done, run.toInt());
        };
        if (ByMail())
            SendInvoices(keys, run.toInt(), folder.path());
        else if (pdckPreview->GetChecked())
            report.PrintToWindow();
        else
            report.PrintToPrinter();
    }
    static void WritePdfs(TJexReport &report, const QString &folder)
    {
        const auto status = MakeDialog<Tfrmlogstatus>();
        status->SetStatus("Initializing...");
        const std::vector<ReportResult::Section> &invoices = report.Start().Sections;
        status->InitializeGauge(int(invoices.size()));
        int count = 0;
        const QString title = report.Title;
        for (const ReportResult::Section &invoice : invoices) {
            const QString key = invoice.Key.trimmed();
            report.Title = "Invoice " + key; // the customer's viewer shows it
            status->SetStatus("Processing.  Invoice = " + key);
            status->SetProgress(++count);
            report.SavePdf(folder + '/' + key + ".pdf", invoice.FirstPage, invoice.LastPage);
        }
        report.Title = title;
    }
    static void MarkSent(const QStringList &keys, int run)
    {
        for (qsizetype first = 0; first < keys.size(); first += InvoicesAtOnce)
            db1->ExecuteCommand(
                Sql("EXECUTE AR_INVOICE_PRINTNEEDED_UPDATE ?, ?", keys.mid(first, InvoicesAtOnce).join(u','), run));
    }
    void MarkAsSent()
    {
        if (User.IsBillingEdit)
            MarkSent(Keys(), Cell("Reprint Key").toInt());
        ShowGroups();
    }

    QLabel *lbTitle = Own<QLabel>("lbTitle"), *lbExplain = Own<QLabel>("lbExplain");
    QWidget *FRange = Own<QWidget>("tsRecastReprint"), *FPrint = Own<QWidget>("tsPrint");
    TJexxEdit *dfInvoiceBegin = Own<TJexxEdit>("dfInvoiceBegin"), *dfInvoiceEnd = Own<TJexxEdit>("dfInvoiceEnd");
    TJexGridSQL *GridInvoicePrint = Own<TJexGridSQL>("GridInvoicePrint");
    TJexCombo *pdcmbPrinters = Own<TJexCombo>("pdcmbPrinters");
    QRadioButton *rbPortrait = Own<QRadioButton>("rbPortrait"), *rbLandscape = Own<QRadioButton>("rbLandscape");
    TJexCheckbox *pdckPreview = Own<TJexCheckbox>("pdckPreview");
    int FMode = Print;
};

// The context: 0 print, 1 print again, 2 recast.
const ScreenEntered Entered{{.Loader = TLoader::ShowInvoicing,
                             .ScreenID = "BO01",
                             .Open =
                                 [](const TOpenRequest &request) {
                                     OpenModalInQueue<TDlgDynamicsBackOffice>(
                                         [&](auto &screen) { screen.Initialize(request.Context.toInt()); });
                                 },
                             .Sample = {.Context = "0", .Modal = true},
                             .Needs = SeesBooks}};
} // namespace
