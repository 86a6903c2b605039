#include "screens/shared/Dossier.h"

#include "foundation/services/Logs.h"
#include "foundation/user/LoginSettings.h"
#include "foundation/user/User.h"
#include "platform/forms/Cursor.h"
#include "platform/forms/MessageBox.h"

QStringList GlobalTamsinList;

namespace DossierHooks
{
std::function<void(const Request &)> PrintDossier;
std::function<void(const Request &)> SendOwnEvaluations;
} // namespace DossierHooks

namespace
{
constexpr const char *EvaluationForms[] = {"frmPrepareEmployeeSatisfaction", "frmPrepareMeritEvaluation"};

bool IsEvaluation(const QString &formName)
{
    for (const char *form : EvaluationForms)
        if (formName.compare(QLatin1String(form), Qt::CaseInsensitive) == 0)
            return true;
    return false;
}
} // namespace

bool MayPrintDossier()
{
    return User.IsPrintDossier && DossierHooks::PrintDossier;
}

bool PrintDossier(const QString &formName, const QString &formKey, bool print, bool email)
{
    LogCmd("PrintDossier - FormName: " + formName + ", FormKey: " + formKey);
    if (!User.IsPrintDossier) {
        GlobalTamsinList.clear();
        ShowMessageBox({.Text = "Only users with the permission \"Print Dossiers\" can print this."});
        return false;
    }
    const bool own = IsEvaluation(formName) && CustomTamsin && DossierHooks::SendOwnEvaluations;
    const auto &printer = own ? DossierHooks::SendOwnEvaluations : DossierHooks::PrintDossier;
    if (!printer)
        return false;
    const WaitCursor hourglass;
    if (!own)
        for (QString &assignment : GlobalTamsinList)
            assignment.truncate(8);
    printer({formName, formKey, GlobalTamsinList, print, email});
    return true;
}

void PrintSingleTamsin(TTamsin kind, const QString &assignmentId, bool print, bool email)
{
    if (!GlobalTamsinList.isEmpty()) {
        ShowMessageBox({.Text = "Tamsins already being printed"});
        return;
    }
    GlobalTamsinList << assignmentId;
    if (!PrintDossier(EvaluationForms[kind], "X", print, email))
        GlobalTamsinList.clear();
}
