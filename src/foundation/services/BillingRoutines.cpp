#include "foundation/services/BillingRoutines.h"

#include "foundation/database/Database.h"
#include "foundation/database/Settings.h"
#include "foundation/database/SqlText.h"
#include "foundation/services/Paths.h"
#include "foundation/values/Currency.h"
#include "foundation/values/Dates.h"
#include "foundation/values/Formats.h"
#include "foundation/values/Money.h"
#include "foundation/values/TextLib.h"
#include "platform/system/IniFile.h"

#include <QRegularExpression>
#include <algorithm>

namespace
{
struct BillingCode {
    QString Description, BranchName;
    Currency Pay[3], Bill[3]; // grades A, B and C
};

std::optional<BillingCode> ReadBillingCode(const QString &code, const QString &branch)
{
    const TNamedRow row = db1->Row(
        Sql("SELECT Billing_Description, Branch_Name, Pay_Rate_A, Pay_Rate_B, Pay_Rate_C, Bill_Rate_A, Bill_Rate_B, "
            "Bill_Rate_C FROM JobBillRate JBR INNER JOIN JobBillCode JBC ON JBC.Billing_Code = JBR.Billing_Code "
            "LEFT JOIN CFG_BranchProfile B ON B.Branch_ID = JBR.Branch_ID "
            "WHERE JBR.Billing_Code = ? AND JBR.Branch_ID = ?",
            code, branch));
    if (!row.Found())
        return {};
    return BillingCode{row.Text("Billing_Description"),
                       row.Text("Branch_Name"),
                       {row.Money("Pay_Rate_A"), row.Money("Pay_Rate_B"), row.Money("Pay_Rate_C")},
                       {row.Money("Bill_Rate_A"), row.Money("Bill_Rate_B"), row.Money("Bill_Rate_C")}};
}

// "08" as 2008, "87" as 1987.
QString WithCentury(const QString &year)
{
    return (year[0] < u'5' ? QStringLiteral("20") : QStringLiteral("19")) + year;
}
} // namespace

QString GetBillingCodeAll(const QString &billingCode, const QString &branchId)
{
    const auto code = ReadBillingCode(billingCode, branchId);
    if (!code)
        return {};
    QStringList lines{
        QStringLiteral("Bill Code       %1    in Branch %2 %3").arg(billingCode, branchId, code->BranchName),
        {},
        {},
        {},
        QStringLiteral("Title           ") + code->Description,
        {}};
    for (int grade = 0; grade < 3; ++grade)
        lines << QStringLiteral("%1       Bill Rate %2 ").arg(code->Bill[grade].ToString()).arg(QChar(u'A' + grade));
    lines << QString();
    for (int grade = 0; grade < 3; ++grade)
        lines << QStringLiteral("%1       Pay Rate %2 (PayGrade %2)")
                     .arg(code->Pay[grade].ToString())
                     .arg(QChar(u'A' + grade));
    lines << QString();
    const TIniFile labels(CustomLabelINIFileName());
    for (const char number : {'1', '2', '3'})
        lines << QStringLiteral("User %1 ").arg(QLatin1Char(number)) +
                     labels.ReadString(QStringLiteral("CustomLabel"),
                                       QStringLiteral("BillingCode_UD_") + QLatin1Char(number),
                                       QStringLiteral("user-defined"));
    return lines.join(u'\n');
}

QString GetBillingCodeDescription(const QString &billingCode)
{
    return db1->ExecuteCommand(
        Sql("SELECT job_description FROM JobBillCode WHERE Billing_Code = ?", OrNull(billingCode)));
}

bool InvalidPipelineProbability(const Decimal &probability, const QString &stageCode)
{
    const TNamedRow range =
        db1->Row(Sql("SELECT probability_min, probability_max FROM CodeOrderPipelineStage WHERE Code = ?", stageCode));
    const int value = JexStrToInt(probability.Rounded(0).ToString());
    const int least = JexStrToInt(range.Text("probability_min")), most = JexStrToInt(range.Text("probability_max"));
    if (least <= value && value <= most)
        return false;
    ShowText(
        QStringLiteral("The probability entered (%1) is outside the\nrange of the selected sales pipeline stage.\n\n"
                       "The selected stage requires a probability between %2 and %3.")
            .arg(value)
            .arg(least)
            .arg(most),
        mtError);
    return true;
}

int DefaultProbability(const QString &stageCode)
{
    return JexStrToInt(
        db1->OKExecuteCommand(Sql("SELECT probability_min FROM CodeOrderPipelineStage WHERE Code = ?", stageCode)));
}

QString HoursToBill(const char *column, const QString &id)
{
    const QString hours = db1->ExecuteCommand(
        Sql("SELECT CONVERT(float, SUM(L.BillUnits)) FROM AIM_Timecard T "
            "JOIN AIM_Batch B ON B.BatchKey = T.BatchKey AND B.BillingStatus IN ('0', '7', '8', '1') "
            "JOIN AIM_TimecardDetail L ON L.TimecardKey = T.TimecardKey "
            "JOIN CodePayBill C ON C.Code = L.PayBillCode AND C.IsAmountOnly = 0 "
            "JOIN OrderMaster O ON O.Order_ID = T.OrderKey WHERE T.IsInvoicePosted = 0 AND O.? = ?",
            SqlName(column), id));
    return hours.toDouble() > 0 ? hours + " hours that aren't billed yet" : QString();
}

Decimal JustCalcScheduledHours(const Decimal &hoursPerWeek, QDate start, QDate end)
{
    if (!start.isValid() || !end.isValid())
        return {};
    const Decimal weeks = (Decimal(start.daysTo(end)) / Decimal(7)).Rounded(0);
    return weeks < Decimal(1) ? hoursPerWeek : hoursPerWeek * weeks;
}

QString MakeMonthYear(const QString &text)
{
    static const QRegularExpression monthYear(QStringLiteral("^(\\d{1,2})\\D(\\d{4}|\\d{2})$"));
    static const QRegularExpression digits(QStringLiteral("^(\\d{1,2})(\\d{2})$|^(\\d{2})(\\d{4})$"));
    const QString trimmed = text.trimmed();
    QString month, year;
    if (const auto parts = monthYear.match(trimmed); parts.hasMatch()) {
        month = parts.captured(1);
        year = parts.captured(2);
    } else if (const auto plain = digits.match(trimmed); plain.hasMatch()) {
        month = plain.captured(1) + plain.captured(3);
        year = plain.captured(2) + plain.captured(4);
    } else if (const auto date = ReadDate(trimmed)) {
        return date->toString(QStringLiteral("MMyyyy"));
    }
    if (month.toInt() < 1 || month.toInt() > 12)
        return {};
    return month.rightJustified(2, u'0') + (year.size() == 2 ? WithCentury(year) : year);
}

bool IsValidDocumentNumber(const QString &text)
{
    const QString trimmed = text.trimmed();
    return trimmed.isEmpty() || ContainsLetter(trimmed) || IsInteger(trimmed);
}

// What waits for the ledger, as batches and companies: of a batch, or of those that concern a document. What has paid
// it is in another one.
static QList<QStringList> UnpostedBatches(const QString &book, const QString &document, int batch)
{
    if (book == u"CM")
        return db1->GetRows(Sql("SELECT DISTINCT BatchKey, TAX_GROUP FROM GL_CHECKBOOK_REGISTER WHERE BatchKey = ? "
                                "AND cm_journal_pending IS NULL AND cm_journal_posted IS NULL",
                                batch));
    const QString lines = Sql("FROM GL_SUBLEDGER WHERE module = ? AND journal_pending IS NULL "
                              "AND journal_posted IS NULL AND ",
                              book);
    return db1->GetRows("SELECT DISTINCT batch_id, tax_group " + lines +
                        (document.isEmpty() ? Sql("batch_id = ?", batch)
                                            : "batch_id IN (SELECT batch_id " + lines +
                                                  Sql("(source_key = ? OR paid_key = ?))", document, document)));
}

void ExecuteGLBatchPrepare(const QString &documentKey, const QString &taxGroup, const QString &batchKey,
                           TEnumBatchImportMode kind)
{
    static constexpr std::pair<TSetting, const char *> books[] = {{Setting::AutoPostGLAR, "AR"},
                                                                  {Setting::AutoPostGLPR, "PR"},
                                                                  {Setting::AutoPostGLCM, "CM"},
                                                                  {Setting::AutoPostGLAP, "AP"}};
    const auto &[isAutomatic, book] = books[kind];
    if (!db1->ConfigSysYesNo(isAutomatic))
        return;
    const QString today = DateText(Today());
    for (const QStringList &waiting : taxGroup.trimmed().isEmpty()
                                          ? UnpostedBatches(book, documentKey, JexStrToInt(batchKey))
                                          : QList<QStringList>{{batchKey, taxGroup}})
        try {
            const QuietErrors quiet(*db1);
            db1->ExecuteCommand(Sql("EXECUTE ? ?, ?, ?, NULL, ?", SqlName("GL_BATCH_PREPARE_" + QString(book)),
                                    waiting[1], today, today, JexStrToInt(waiting[0])));
        } catch (const ESQLError &error) {
            ShowText(QStringLiteral("Error posting to General Ledger: \n\n") + error.Message(), mtError);
        }
}
