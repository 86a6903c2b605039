#include "employees/employees.h"
#include "employees/import/ResumeImport.h"
#include "employees/resumes/Resume.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/database/StoredProcedure.h"
#include "foundation/services/Files.h"
#include "foundation/services/Logs.h"
#include "foundation/services/Onboarding.h"
#include "foundation/user/Security.h"
#include "foundation/values/DomainFormat.h"
#include "foundation/values/TextLib.h"
#include "platform/Exception.h"
#include "platform/forms/Cursor.h"
#include "platform/system/SaveFile.h"
#include "screens/register/ScreenRegister.h"

#include <QDir>
#include <QFile>
#include <QFileInfo>
#include <QScopeGuard>

namespace
{
// "2014-06" as it is stored: 062014. A year stays alone.
QString MonthYear(const QString &month)
{
    const QString digits = QString(month).remove(u'-').trimmed();
    return digits.size() == 6 ? digits.mid(4) + digits.left(4) : digits;
}

template <class Work> void ForTicked(const QTreeWidget &list, Work work)
{
    for (int row = 0; row < list.topLevelItemCount(); ++row)
        if (const QTreeWidgetItem &item = *list.topLevelItem(row); item.checkState(0) == Qt::Checked)
            work(item);
}
} // namespace

void TSingleResumeImportForm::Import()
{
    if (!CommitEdit())
        return;
    if (pdedtProofFirst->GetEditText().isEmpty() || pdedtProofLast->GetEditText().isEmpty()) {
        ShowMessageBox({.Text = "First name and last name are required.", .Type = TMsgType::Information});
        return;
    }
    if (const QString phone = pdedtProofPhone->GetEditText(); !phone.isEmpty() && !ReadPhone(phone)) {
        Refuse("Invalid phone number '" + phone + "'\n\nPlease enter one phone number with 10 digits.",
               pdedtProofPhone);
        return;
    }
    if (const QString state = pdedtProofState->GetEditText();
        !state.isEmpty() && !db1->DoesTableRowExist("CodeGeoState", Sql("? IN (StateCode, Description)", state))) {
        Refuse("There is no state or province '" + state + "'.", pdedtProofState);
        return;
    }
    if (!MayChange("EM35", "You don't have permission to import résumés.") || !MayBeNew())
        return;
    const WaitCursor wait;
    SetEnabled(btnSave, false);
    const auto again = qScopeGuard([this] { SetEnabled(btnSave, true); });
    try {
        StoreEmployee();
    } catch (const Exception &error) { // nothing is stored
        FNewEmployeeID.clear();
        return ShowOutcome(false, error.Message());
    }
    TellOpenScreens("EM01", FNewEmployeeID);
    ShowOutcome(true, HandleOriginal());
}

bool TSingleResumeImportForm::MayBeNew() const
{
    const QString first = pdedtProofFirst->GetEditText(), last = pdedtProofLast->GetEditText(),
                  phone = ReadPhone(pdedtProofPhone->GetEditText()).value_or(QString()),
                  email = EmailAddress->GetEditText();
    if (db1->GetRows(Sql("EXECUTE GRID_vwEmpDuplicates '1', ?, ?, '', 1, ?, ?, ?", last, first, phone, phone, email))
            .isEmpty())
        return true;
    OpenScreen(TLoader::CheckDupEmp, {.Key = {}, .More = {last, first, phone, email}, .Modal = true});
    return Confirmed(QString("%1 %2 may be on file already.\n\n"
                             "Import this résumé as a new employee anyway?")
                         .arg(first, last),
                     mbNo);
}

// ---- The record

void TSingleResumeImportForm::StoreEmployee()
{
    Transaction transaction(*db1);
    TStoredProcedure initialize("Zembo_SOVREN_INITIALIZE");
    initialize.Execute();
    FNewEmployeeID = initialize.ParamByName("employee_id").GetAsString();

    TStoredProcedure master("Zembo_MASTER");
    const auto set = [&](const char *name, const QString &value) { master.ParamByName(name).SetAsString(value); };
    const auto tick = [&](const char *name, const TJexCheckbox *box) { set(name, box->GetChecked() ? "1" : "0"); };
    set("employeeid", FNewEmployeeID);
    set("UserOwner", pdcmbUserOwner->GetCDCode());
    set("FirstName", pdedtProofFirst->GetEditText());
    set("LastName", pdedtProofLast->GetEditText());
    tick("IsTemporary", cbTemporary);
    tick("IsCareer", cbCareer);
    tick("IsContract", cbContract);
    tick("IsTemptoHire", cbTempToHire);
    tick("IsOther", CheckC);
    set("Phone", ReadPhone(pdedtProofPhone->GetEditText()).value_or(QString()));
    set("Address", pdedtProofAddr1->GetEditText());
    set("AddressAPT", u'|' + pdedtProofAddr2->GetEditText());
    set("City", pdedtProofCity->GetEditText());
    set("StateCode", pdedtProofState->GetEditText());
    set("PostalCode", ParsePostalCode->GetEditText());
    set("Email", EmailAddress->GetEditText());
    set("SourceComment", pdedtSourceComment->GetEditText());
    set("BranchCode", pdcmbBranchID->GetCDCode());
    set("Classification", pdcmbClassification->GetCDCode());
    set("ServiceArea", pdcmbServiceArea->GetCDCode());
    set("SourceCode", pdcmbSource->GetCDCode());
    master.Execute();
    CreateWrenlowRegistrationCode(true, FNewEmployeeID);

    SaveResumeToDatabase(FNewEmployeeID, *reResume);
    if (SaveInHistory->GetChecked() && !SaveResumeInHistory(FNewEmployeeID, FsTargetFile, rsFile, db1))
        throw Exception("The original document could not be saved in the history.");
    StoreSchools();
    StorePastEmployers();
    StoreSkills();
    transaction.Commit();
}

void TSingleResumeImportForm::StoreSchools() const
{
    ForTicked(*ParseSchoolsView, [this](const QTreeWidgetItem &school) {
        db1->ExecuteCommand(Sql("EXECUTE Zembo_EDUCATION ?, ?, ?, ?", FNewEmployeeID, school.text(0),
                                OrNull(MonthYear(school.text(1))), OrNull(school.text(2))));
    });
}

void TSingleResumeImportForm::StorePastEmployers() const
{
    ForTicked(*ParsePastEmployersView, [this](const QTreeWidgetItem &employer) {
        db1->ExecuteCommand(Sql("EXECUTE SOVREN_PASTEMPLOYER ?, ?, ?, ?, ?, ?", FNewEmployeeID,
                                OrNull(employer.text(0)), OrNull(employer.text(1)), OrNull(MonthYear(employer.text(2))),
                                OrNull(MonthYear(employer.text(3))), OrNull(employer.text(4))));
    });
}

void TSingleResumeImportForm::StoreSkills() const
{
    ForTicked(*ParseSkillsGrid, [this](const QTreeWidgetItem &skill) {
        if (const QString code = skill.text(SkillCodeColumn); !code.isEmpty())
            db1->ExecuteCommand(Sql("EXECUTE Zembo_SOVREN_SKILL_UPDATE ?, ?, ?, ?", FNewEmployeeID,
                                    skill.text(SkillNameColumn), code, skill.data(0, MatchRatingRole).toInt()));
    });
}

// ---- Afterwards

QString TSingleResumeImportForm::HandleOriginal() const
{
    if (SourceAsOutlook->GetChecked() || rbLeaveInPlace->GetChecked())
        return {};
    try {
        QFile original(FsTargetFile);
        if (rbMoveAfterImport->GetChecked()) { // many people call theirs resume.pdf
            if (!original.open(QFile::ReadOnly))
                throw Exception(original.errorString());
            SaveFile(NonExistingFileName(QDir(SaveFolder->GetEditText()).filePath(QFileInfo(FsTargetFile).fileName())),
                     original.readAll());
        }
        if (!original.remove())
            throw Exception(original.errorString());
    } catch (const Exception &error) {
        LogCmd("TfrmEnhancedResumeImport.DoPostImportFileActions: " + error.Message());
        return "File move or delete incomplete. \nTypical cause: folder or file permissions.";
    }
    return {};
}

void TSingleResumeImportForm::ShowOutcome(bool done, const QString &message)
{
    lblStatus->setText(QString("Résumé Import Status: ") + (done ? "OK / Complete" : "Failed / Incomplete"));
    lblStatus->setStyleSheet(done ? "font-weight: bold" : "font-weight: bold; color: #c0392b");
    lblDetail->setText(QString("The résumé file processed was %1.\nThe résumé was processed in %2 seconds.\n%3")
                           .arg(QFileInfo(FsTargetFile).fileName())
                           .arg(FiCycleTime)
                           .arg(message));
    const QString employee = db1->OKExecuteCommand(Sql("EXECUTE Zembo_SOVREN_FINALIZE ?", FNewEmployeeID));
    lblEmployee->setText(employee);
    SetEnabled(btnOpenEmployee, !employee.isEmpty());
    ShowPage(Results);
}

void TSingleResumeImportForm::OpenEmployee()
{
    const QString employee = FNewEmployeeID;
    CloseWithoutAsking();
    LoadEmployeeMasterForm(employee);
}
