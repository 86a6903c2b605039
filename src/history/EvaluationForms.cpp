// Evaluation forms in the agency's own templates: printed, or mailed to those who are asked.
#include "controls/fields/JexLinkEdit.h"
#include "foundation/database/Database.h"
#include "foundation/database/Settings.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/User.h"
#include "history/Letter.h"
#include "history/MergeFields.h"
#include "platform/forms/Cursor.h"
#include "platform/forms/MessageBox.h"
#include "platform/forms/PrintPreview.h"
#include "platform/net/Mail.h"
#include "platform/system/WordProcessor.h"
#include "screens/register/ScreenRegister.h"
#include "screens/shared/Dossier.h"
#include "screens/shared/HistoryAttachment.h"

#include <QDir>
#include <QFile>
#include <QPrinterInfo>
#include <QTemporaryDir>
#include <algorithm>

namespace
{
struct TForms {
    const char *Name, *Procedure, *Stamp;
    QStringList Fields; // as the procedure answers them
};
const TForms Satisfaction{SatisfactionTemplate,
                          "Employee Satisfaction",
                          "Tamsin_Satisfaction_Printed",
                          {"tamsin_line_1", "tamsin_line_2", "tamsin_employee_name", "tamsin_address_1",
                           "tamsin_address_2", "tamsin_citystatezip", "tamsin_customer_id", "tamsin_job_title",
                           "tamsin_oastart_datetime", "tamsin_last_eval", "tamsin_line_3"}};
const TForms Merit{MeritTemplate,
                   "Merit Evaluation",
                   "Tamsin_Merit_Printed",
                   {"tamsin_line_1", "tamsin_line_2", "tamsin_customer_id", "tamsin_supervisor_name",
                    "tamsin_address_1", "tamsin_address_2", "tamsin_citystatezip", "tamsin_employee_id",
                    "tamsin_employee_name", "tamsin_job_title", "tamsin_oastart_datetime", "tamsin_last_eval",
                    "tamsin_line_3"}};

struct TEvaluation {
    QString Assignment, Address;
    std::map<QString, QString> Fields;
    TMail Mail = {};
};

TEvaluation Read(const TForms &forms, const QString &entry)
{
    TEvaluation evaluation{entry.left(8), entry.mid(8).trimmed(), {}};
    const QStringList row =
        db1->GetArrayString(Sql("EXECUTE EP_GET_TAMSIN_PRINT ?, ?", forms.Procedure, evaluation.Assignment));
    for (qsizetype i = 0; i < forms.Fields.size(); ++i)
        evaluation.Fields[forms.Fields[i]] = row.value(i).trimmed();
    evaluation.Fields["tamsin_assignment_id"] = evaluation.Assignment;
    if (&forms == &Satisfaction)
        evaluation.Fields["tamsin_employee_id"] = db1->ExecuteCommand(
            Sql("SELECT Employee_ID FROM OrderAssignment WHERE Assignment_ID = ?", evaluation.Assignment));
    return evaluation;
}

// What has no value vanishes: nobody looks at these messages before they leave.
QString Merged(const QString &text, const TEvaluation &evaluation)
{
    TMergedText merged = MergeMessage(text, ctAssignment, evaluation.Assignment, {}, evaluation.Fields);
    merged.ReplaceMissing();
    return merged.Text;
}

QString Body(const TForms &forms)
{
    QFile file(LetterTemplates() + forms.Name + " Tamsin Email.txt");
    return file.open(QFile::ReadOnly) ? QString::fromUtf8(file.readAll()) : QString();
}

QString Subject()
{
    const QString own = db1->ConfigSysReadString(Setting::TamsinSubject);
    return own.isEmpty() ? "Request from $$$EUserFirstName$$$ $$$EUserLastName$$$ at $$$BranchName$$$" : own;
}

void Stamp(const TForms &forms, const TEvaluation &evaluation)
{
    db1->ExecuteCommand(Sql("UPDATE OrderAssignment SET ? = ? WHERE Assignment_ID = ?", SqlName(forms.Stamp),
                            QDate::currentDate(), evaluation.Assignment));
}

// Each is stamped as soon as it has left. Answers for each what went wrong.
QStringList Mail(const TForms &forms, std::vector<TEvaluation> &evaluations, const std::vector<TLetter> &letters)
{
    const QString subject = Subject(), body = Body(forms);
    std::vector<TMail> mails;
    for (std::size_t i = 0; i < evaluations.size(); ++i)
        mails.push_back({.To = {evaluations[i].Address},
                         .ReplyTo = User.InternetSMTPEmail,
                         .Subject = Merged(subject, evaluations[i]),
                         .Body = Merged(body, evaluations[i]),
                         .Attachments = letters[i].Files});
    std::ranges::for_each(mails, DressMail);
    return SendMails(mails, [&](std::size_t number, const QString &problem) {
        if (problem.isEmpty())
            Stamp(forms, evaluations[number]);
    });
}

void Send(const DossierHooks::Request &request)
{
    struct Done {
        ~Done() { GlobalTamsinList.clear(); }
    } done;
    QStringList assignments;
    for (const QString &entry : request.Evaluations)
        assignments << entry.left(8);
    if (!AskToOpen(TLoader::PrintEmployeeSatisfactionOrAssignmentMerit, {.Key = assignments.join(',')}))
        return;
    const TForms &forms = request.FormName == u"frmPrepareMeritEvaluation" ? Merit : Satisfaction;
    const WaitCursor wait;
    const QTemporaryDir folder(AttachmentFolder());
    std::vector<TEvaluation> evaluations;
    std::vector<TLetter> letters;
    for (const QString &entry : request.Evaluations) {
        evaluations.push_back(Read(forms, entry));
        std::map<QString, QString> values = MergeValues(ctAssignment, evaluations.back().Assignment, true);
        for (const auto &[name, value] : evaluations.back().Fields)
            values[name] = value;
        // Its receiver sees the name; somebody may be evaluated at two places.
        const QString file = folder.filePath(evaluations.back().Assignment) + '/' + forms.Name + " - " +
                             evaluations.back().Fields["tamsin_employee_name"].replace('/', ' ');
        QDir().mkpath(QFileInfo(file).path());
        letters.push_back({.Template = LetterTemplates() + forms.Name + ".dot",
                           .Values = std::move(values),
                           .Files = {file + (request.Print ? ".pdf" : ".rtf")}});
    }
    WriteLetters(letters);
    QStringList faults(qsizetype(letters.size())), refused;
    if (request.Print) {
        QStringList pages;
        for (const TLetter &letter : letters)
            pages << letter.Files;
        PrintDocuments(pages, UsualPrinter().printerName());
        for (const TEvaluation &evaluation : evaluations)
            Stamp(forms, evaluation);
    } else {
        faults = Mail(forms, evaluations, letters);
    }
    for (std::size_t i = 0; i < evaluations.size(); ++i)
        if (!faults[qsizetype(i)].isEmpty())
            refused << evaluations[i].Address + ": " + faults[qsizetype(i)];
    if (!refused.isEmpty())
        ShowMessageBox(
            {.Text = "These evaluations could not be emailed:\n\n" + refused.join('\n'), .Type = TMsgType::Error});
}

const bool Entered = (DossierHooks::SendOwnEvaluations = Send, true);
} // namespace
