#include "screens/bases/DetailFields.h"

#include "controls/fields/JexButton.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexNumEdit.h"
#include "controls/fields/JexxDate.h"
#include "controls/fields/JexxMemo.h"
#include "controls/fields/JexxPhone.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "platform/forms/MessageBox.h"
#include "screens/lookups/List.h"
#include "screens/register/ScreenRegister.h"
#include "screens/shared/RecordNames.h"

void DesignComment(Page &page)
{
    page.New<TJexxMemo>("pdmComment", "Comment", "Comment").Length(254).Lines(4).Null();
}

void DesignCode(Page &page, TDialogLookupType type, const char *label, const char *column, const char *table,
                const char *invalid)
{
    TJexxEditKey *code = page.New<TJexxEditKey>("pdeCode", label, column).Length(9).Required();
    QLabel *description = page.New<QLabel>("lblCode");
    Field(code).Lookup(
        [=] {
            if (LookupCodeTree(type, *code, description))
                Fire(code->OnExit);
        },
        table);
    code->SetDisplayLabel(description);
    code->ValidationErrorMessage = invalid;
}

Field<TJexxEditKey> DesignContactKey(TDetailForm &form, Page &page, const char *label, const char *column)
{
    TJexxEditKey *contact = page.New<TJexxEditKey>("pdeContact", label, column);
    QLabel *name = page.NewBeside<QLabel>("lblContact");
    const auto customer = [&form] {
        return db1->ExecuteCommand(
            Sql("SELECT Customer_ID FROM DivisionMaster WHERE Division_ID = ?", form.DivisionID()));
    };
    const auto show = [=] { name->setText(GetContactNamePhone(contact->GetEditText(), customer())); };
    const auto division = std::make_shared<QString>(); // as loaded
    form.OnLoaded = [=, &form] {
        show();
        *division = form.DivisionID();
    };
    form.OnCheck = [=, &form] { // resumes and calls go there
        if (!contact->GetDataValueChanged() && *division == form.DivisionID())
            return true;
        return form.MustBeOfCustomer(*contact, customer());
    };
    return Field(contact)
        .Length(8)
        .Lookup(
            [=, &form] {
                TContactChoice chosen{.Key = contact->GetEditText()};
                if (!LookUpContact({}, form.DivisionID(), chosen))
                    return;
                contact->SetEditText(chosen.Key);
                show();
            },
            "ContactMaster")
        .OnExit(show)
        .Jump([=] { OpenScreen(TLoader::LoadContactMasterForm, {.Key = contact->GetEditText()}); });
}

void DesignContact(TDetailForm &form, Page &page, const char *missing)
{
    TJexxEditKey *contact = DesignContactKey(form, page, "Contact ID", "ContactKey").Null();
    page.New<TJexxEdit>("pdeContactComment", "Contact Comment", "ContactComment").Length(75).Null();
    auto report = page.New<TJexButton>("btnNewCallReport", "New Call Report").OnClick([=, &form] {
        if (contact->GetEditText().isEmpty())
            form.Refuse(missing);
        else if (form.OwnerID().isEmpty())
            form.Refuse("A division identifier is required.");
        else
            OpenScreen(TLoader::LoadContactCallReportForm, {.Key = {}, .Context = contact->GetEditText()});
    });
    SetEnabled(report, MayOpen(TLoader::LoadContactCallReportForm));
    DesignComment(page);
}

// Whoever is offered an order is asked for it from now on, but nobody asks those who are there.
static void TellWhoWorksWithout(const TDetailForm &requirement)
{
    const QString who = db1->ExecuteCommand(Sql(
        "SELECT MIN(RTRIM(E.First_Name) + ' ' + RTRIM(E.Last_Name)) + CASE COUNT(DISTINCT E.Employee_ID) "
        "WHEN 1 THEN ' is' ELSE ' and ' + CONVERT(nvarchar(9), COUNT(DISTINCT E.Employee_ID) - 1) + ' more are' END "
        "FROM OrderAssignment A JOIN EmployeeMaster E ON E.Employee_ID = A.Employee_ID "
        "WHERE A.End_Actual_Date IS NULL AND ? = ? AND NOT EXISTS "
        "(SELECT * FROM EmployeeAssignmentRequirements M WHERE M.employee_id = A.Employee_ID "
        "AND M.Assignment_Requirement = ?) HAVING COUNT(*) > 0",
        SqlName(requirement.OwnerColumn()), requirement.OwnerID(), requirement.Code()));
    if (!who.isEmpty())
        ShowMessageBox({.Text = who + " assigned there already without having met this requirement."});
}

void DesignRequirement(TDetailForm &form, Page &page)
{
    form.OnAdded = [&form] { TellWhoWorksWithout(form); };
    DesignCode(page, ltAssignmentRequirements, "Requirement", "Assignment_Requirement", "IO_AssignmentRequirements",
               "This Requirement is not valid. Please enter a valid assignment requirement code.");
    DesignComment(page);
}

// A name that was typed leads to the contact of the division's customer who is called so.
static void JumpToContact(TJexxEdit &name, const QString &division)
{
    const QString contact = db1->ExecuteCommand(
        Sql("SELECT TOP 1 C.Contact_ID FROM ContactMaster C JOIN DivisionMaster D ON D.Division_ID = C.Division_ID "
            "JOIN DivisionMaster O ON O.Customer_ID = D.Customer_ID "
            "WHERE O.Division_ID = ? AND RTRIM(C.First_Name) + ' ' + RTRIM(C.Last_Name) = ?",
            division, name.GetEditText()));
    if (!contact.isEmpty()) {
        OpenScreen(TLoader::LoadContactMasterForm, {.Key = contact});
        return;
    }
    ShowMessageBox({.Text = QString("Cannot jump to contact \"%1\" because this name was not found in the database.")
                                .arg(name.GetEditText()),
                    .Type = TMsgType::Error});
    name.SetFocus();
}

void DesignHiring(TDetailForm &form, Page &page)
{
    Page &left = page.Column(), &right = page.Column();
    Page &fees = left.Group(" Fee Scheduling Information ");
    fees.New<TJexCombo>("pdcbFee", "Fee Schedule", "Fee_Schedule").Codes("CodeCareerFeeSchedule").Required();
    fees.New<TJexxDate>("pdeSent", "Schedule Sent", "Fee_Schedule_Sent").Null();
    fees.New<TJexxDate>("pdeSigned", "Signed Fee Schedule Received", "Fee_Schedule_Signed").Null();
    fees.New<TJexCombo>("pdcbGuarantee", "Guarantee", "Guarantee").Codes("CodeCareerGuarantee").Required();
    Page &recruiting = left.Group(" Recruiting Information ");
    recruiting.New<TJexxEdit>("pdeOthers", "Other Recruiters Used", "Other_Recruiters_Used").Length(50).Null();
    recruiting.New<TJexxMemo>("pdmNotFrom", "Companies Shouldn't Recruit From", "Companies_Not_Recruit_From")
        .Length(254)
        .Lines(2)
        .Null();
    recruiting.New<TJexxMemo>("pdmFrom", "Companies Preferred To Recruit From", "Companies_Recruit_From")
        .Length(254)
        .Lines(2)
        .Null();
    Page &path = left.Group(" Company Career Path ");
    path.New<TJexxMemo>("pdmAdvancement", "Advancement Comments", "Advancement_Comments").Length(254).Lines(2).Null();
    path.New<TJexNumEdit>("pdeIncrease", "Typical Percent Increase", "Typical_Percent_Increase")
        .Format(",0.00 %")
        .Null();
    path.New<TJexxEdit>("pdeReview", "Typical First Review", "Typical_First_Review").Length(50).Null();

    Page &hiring = right.Group(" Hiring Process ");
    DesignContactKey(form, hiring, "Resumes To", "ResumeTo_Contact_ID").Required();
    for (const char *number : {"1", "2", "3"}) {
        static const QStringList ordinals{"1st Interview", "2nd Interview", "3rd Interview"};
        const QString column = QString("Interview%1_Contact_").arg(number);
        const auto name = [&](const char *part) { return QByteArray("pde") + part + number; };
        auto *person = form.Own<TJexxEdit>(name("Interview"));
        auto *phone = form.Own<TJexxPhone>(name("Phone"));
        auto *extension = form.Own<TJexxEdit>(name("Extension"));
        hiring.Add(person, ordinals[*number - '1'], column + "Name")
            .Length(50)
            .Null()
            .Lookup([=, &form] {
                TContactChoice chosen;
                if (!LookUpContact({}, form.DivisionID(), chosen))
                    return;
                person->SetEditText(chosen.Name);
                phone->SetEditText(chosen.Phone);
                extension->SetEditText(chosen.Extension);
            })
            .Jump([=, &form] { JumpToContact(*person, form.DivisionID()); });
        hiring.Add(phone, "Phone / Ext", column + "Phone").Null();
        hiring.Beside(extension, "", column + "Extension").Length(5).Null();
    }
    hiring.New<TJexCombo>("pdcbReferences", "References", "ReferenceCheckBy").Codes("CodeCareerExtendOffer").Required();
    hiring.New<TJexCombo>("pdcbOffer", "Extend Offer", "Extend_Offer").Codes("CodeCareerExtendOffer").Required();
    hiring.New<TJexxMemo>("pdmProcess", "Additional Comments", "Hire_Process_Comment").Length(254).Lines(3).Null();
}
