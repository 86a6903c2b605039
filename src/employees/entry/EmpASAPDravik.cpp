// What an applicant has answered on the online application, read into the quick entry.
#include "employees/entry/EmpASAP.h"
#include "foundation/database/Database.h"
#include "foundation/database/Settings.h"
#include "foundation/database/SqlText.h"
#include "foundation/values/Dates.h"
#include "foundation/values/DomainFormat.h"
#include "foundation/values/Money.h"
#include "platform/system/EncryptedIniFile.h"

#include <QRegularExpression>
#include <set>

namespace
{
QString Digits(const QString &text, int most)
{
    QString digits;
    for (QChar c : text)
        if (c.isDigit() && digits.size() < most)
            digits += c;
    return digits;
}

// The answers of one section, each by its kind.
struct Answers {
    TEncryptedIniFile &File;
    const char *Section;

    QString Text(const QString &name) const { return File.ReadString(Section, name).trimmed(); }
    bool Flag(const QString &name) const { return Text(name).startsWith(u'1'); }
    QString Phone(const QString &name) const // without its extension; the field tells of what is no number
    {
        static const QRegularExpression extension(R"(\s*(?:ext|x)\.?\s*\d+$)",
                                                  QRegularExpression::CaseInsensitiveOption);
        const QString number = Text(name).remove(extension);
        return ReadPhone(number).value_or(number);
    }
    QString Code(const QString &name) const // "M\Mornings"
    {
        const QString text = Text(name);
        return text.contains(u'\\') ? text.section(u'\\', 0, 0) : QString();
    }
    QDate Date(const QString &name) const { return JexStrToDate(Text(name), QDate::currentDate()); }
    QString Month(const QString &name) const // "2009-03", stored as 032009
    {
        const QStringList parts = YearMonthtoMonthYear(Text(name)).split(u'/');
        return parts.size() == 2 ? parts[0].rightJustified(2, u'0') + parts[1] : QString();
    }
    Decimal Number(const QString &name) const // the first of "$12.50 - 14.00 / hour"
    {
        static const QRegularExpression number(R"(\d[\d,]*(?:\.\d+)?)");
        return ReadNumber(number.match(Text(name)).captured()).value_or(Decimal());
    }
    QString Lines(const QString &name) const
    {
        constexpr int most = 100; // whatever a damaged file says
        const int count = std::min(most, Text(name + '0').toInt());
        QString text;
        for (int line = 1; line <= count; ++line)
            text += File.ReadString(Section, name + QString::number(line));
        return text;
    }
    QString Comment(const QString &name) const // its first part says whether there is one
    {
        return Flag(name + '0') ? Text(name + '1') : QString();
    }
};

void Take(const Answers &from, TAvailabilityFields &to)
{
    to.pdmeFirstDate->SetDate(from.Date("AvailableFirstDate"));
    for (int day = 0; day < 7; ++day)
        to.Shifts[std::size_t(day)]->SelectCode(from.Code(day < 5    ? "ShiftsWeekdays"
                                                          : day == 5 ? "ShiftsSaturday"
                                                                     : "ShiftsSunday"));
    to.pdckOvertime->SetChecked(from.Flag("OvertimeOK"));
    to.pdnumHour->SetValue(from.Number("HoursPreferred"));
    to.pdnumWage->SetValue(from.Number("WageRequired"));
    to.pdnumSalary->SetValue(to.pdnumWage->GetValue() * Decimal(2080));
    SetHint(to.pdcbTransport, from.Comment("TransportationComment"));
    to.pdnumTravel->SetValue(from.Number("MaxTravelDistance"));
    to.pdcbNotice->SelectCode(from.Code("NoticeRequired"));
    to.pdcbDuration->SelectCode(from.Code("AssignmentDuration"));
    to.pdckLayOff->SetChecked(from.Flag("IsLayoff"));
    to.pdckStudent->SetChecked(from.Flag("IsStudent"));
    to.pdmemoRestriction->SetMemoText(from.Comment("AvailableComment"));
}

void Take(const Answers &from, TApplicationFields &to)
{
    to.pdcbRecruitingSource->SelectCode(from.Code("RecruitingSource"));
    to.pdcbLifting->SelectCode(from.Code("LiftingAbility"));
    to.pdckSmoking->SetChecked(from.Flag("SmokingOK"));
    to.pdeLicenseNumber->SetEditText(from.Text("DriversLicenseNumber"));
    to.pdcbLicenseState->SelectCode(from.Text("DriversLicenseState"));
    to.pdckDrugTest->SetChecked(from.Flag("DrugTestOK"));
    if (const QString convicted = from.Text("PriorConviction"); !convicted.startsWith(u'0')) {
        to.pdmeConvictionDate->SetEditText(from.Month("ConvictionDate"));
        to.pdeConvictionCity->SetEditText(from.Text("ConvictionCity"));
        to.pdcbConvictionState->SelectCode(from.Text("ConvictionState"));
        to.pdmemoConviction->SetMemoText(from.Lines("ConvictionDescription"));
    }
    to.pdckPastBonding->SetChecked(from.Flag("HasBonding"));
    if (to.pdckPastBonding->GetChecked()) {
        to.pdmeBondDate->SetDate(QDate::fromString(from.Text("BondingDate"), "yyyy-MM")); // the first of the month
        to.pdmemoBond->SetMemoText(from.Lines("BondingDescription"));
    }
}

void TakePlace(const Answers &from, const QString &name, TPlaceFields &to)
{
    to.pdeCity->SetEditText(from.Text(name + "City"));
    to.pdcbState->SelectCode(from.Text(name + "State"));
    to.Postal.NewCity = from.Text(name + "City");
    to.Postal.NewState = from.Text(name + "State");
    to.pdePostal->SetEditText(from.Text(name + "ZIP").left(5));
    to.LeavePostal();
}

void Take(const Answers &from, TEducationFields &to)
{
    to.pdeInstitution->SetEditText(from.Text("SchoolName"));
    to.pdcbInstitutionType->SelectCode(from.Code("SchoolType"));
    to.pdeAddress1->SetEditText(from.Text("SchoolStreet"));
    TakePlace(from, "School", to);
    to.pdmeStart->SetEditText(from.Month("SchoolStartDate"));
    to.pdmeEnd->SetEditText(from.Month("SchoolEndDate"));
    to.pdcbDegree->SelectCode(from.Code("SchoolDegree"));
    to.pdeMajorStudy->SetEditText(from.Text("SchoolMajorStudy"));
}

void Take(const Answers &from, TPastEmployerFields &to)
{
    to.pdeCompany->SetEditText(from.Text("EmployerName"));
    TakePlace(from, "Employer", to);
    to.pdmePhone->SetEditText(from.Phone("EmployerPhone"));
    to.pdeSupervisor->SetEditText(from.Text("PreviousSupervisor"));
    to.pdeJobTitle->SetEditText(from.Text("PreviousJobTitle"));
    to.pdmemoJob->SetMemoText(from.Lines("PreviousJobDescription"));
    to.pdmeStart->SetEditText(from.Month("EmployerStartDate"));
    to.pdmeEnd->SetEditText(from.Month("EmployerEndDate"));
    to.pdnumStartPay->SetValue(from.Number("PreviousStartWage"));
    to.pdnumEndPay->SetValue(from.Number("PreviousEndWage"));
    to.pdckPartTime->SetChecked(from.Flag("WorkedPartTime"));
    to.pdmemoTermination->SetMemoText(from.Lines("LeaveReason"));
    to.pdckReferenceAllowed->SetChecked(from.Flag("ReferenceAllowed"));
}
} // namespace

// "18M\\..." are months, "5Y\\..." years; a number alone counts months.
static QString YearsOfExperience(const QString &answer)
{
    const QString experience = answer.section(u'\\', 0, 0).trimmed().toUpper();
    const int count =
        experience.left(experience.size() - (experience.endsWith(u'M') || experience.endsWith(u'Y'))).trimmed().toInt();
    if (experience.endsWith(u'Y'))
        return QString::number(count);
    return count > 0 || experience.endsWith(u'M') ? QString::number(count / 12 + 1) : QString();
}

void TfrmEmpASAP::DisplayInfoFromDravik(TEncryptedIniFile &file)
{
    FIsOnlineApplication = true;
    MenuRegular->MenuItemByCaption("Refresh")->SetEnabled(false); // the file isn't there any more
    const int employers = std::min(3, file.ReadString("Count", "PastEmployerCount").trimmed().toInt());
    for (int i = 0; i < int(std::size(Blocks)); ++i) {
        Blocks[i].Add->SetStateWithNoEvent(i != Education2 && i < PastEmployer1 + employers);
        ToggleBlock(Blocks[i]);
    }
    SetEnabled(Blocks[ApplicationBlock].Add, false); // always part of an application
    SetEnabled(Blocks[AvailabilityBlock].Add, false);
    SetEnabled(pdcbAddSkillCodes, false);

    const Answers master{file, "Master"};
    pdeNickName->SetEditText(master.Text("Nickname"));
    pdeFName->SetEditText(master.Text("FirstName"));
    pdeMName->SetEditText(master.Text("MiddleName"));
    pdeLName->SetEditText(master.Text("LastName"));
    if (db1->ConfigSysYesNo(Setting::DravikSaveSSN)) {
        SetVisible(pdeSSN, true);
        pdeSSN->SetEditText(Digits(master.Text("SSN"), 9));
    }
    pdmePhone->SetEditText(master.Phone("HomePhone"));
    pdmePhone2->SetEditText(master.Phone("OtherPhone"));
    pdeMAddress1->SetEditText(master.Text("Address2"));
    pdeMAddress2->SetEditText(master.Text("Address1"));
    FMailing.NewCity = master.Text("City");
    FMailing.NewState = master.Text("State");
    pdeMPostal->SetEditText(master.Text("PostalCode").left(5));
    LeavePostal(FMailing);
    pdmeSourceDate->Clear();

    Take({file, "Availability"}, Availability);
    Application.pdmeApplicationDate->SetDate(Answers{file, "Statistics"}.Date("StartDate"));
    Take({file, "Application"}, Application);
    Take({file, "Education"}, Education[0]);
    const char *const sections[] = {"PastEmployer1", "PastEmployer2", "PastEmployer3"};
    for (int i = 0; i < employers; ++i)
        Take({file, sections[i]}, PastEmployer[i]);
    DravikInitializeSkillTable(file);
}

// Each skill once, with the years that its first mention tells.
void TfrmEmpASAP::DravikInitializeSkillTable(TEncryptedIniFile &file)
{
    QStringList taken;
    for (const QString &section : file.ReadSections()) {
        if (!section.startsWith("Skill-", Qt::CaseInsensitive))
            continue;
        for (const QString &line : file.ReadSectionValues(section)) {
            const QString code = line.section(u'=', 0, 0).trimmed(), answer = line.section(u'=', 1);
            if (code.isEmpty() || taken.contains(code) || answer.section(u'\\', 0, 0).trimmed().isEmpty())
                continue;
            taken << code;
            const int row = viewGridSQL->AddBlankRow();
            viewGridSQL->SetCellText("Skill ID", code, row);
            viewGridSQL->SetCellText("Skill Description",
                                     db1->ExecuteCommand(Sql("SELECT Description FROM IO_Skill WHERE Code = ?", code)),
                                     row);
            viewGridSQL->SetCellText("Years", YearsOfExperience(answer), row);
        }
    }
    viewGridSQL->AutoFitColumns();
    pdcbAddSkillCodes->SetStateWithNoEvent(true);
    ToggleSkills();
}

// An application without any answer needs no date, and a former employer without any isn't written.
void TfrmEmpASAP::setpereqd()
{
    const auto anyAnswer = [this](const TBlock &block, const TJexPanel *besides) {
        const auto fields = All<TJexPanel>();
        return std::ranges::any_of(fields, [&](const TJexPanel *field) {
            static const std::set<QString> none = {"NULL", "''", "0", "0.00"};
            return Tag(field) == block.Tag && field != besides && !none.contains(field->GetSQLText());
        });
    };
    Application.pdmeApplicationDate->SetRequired(anyAnswer(Blocks[ApplicationBlock], Application.pdmeApplicationDate));
    for (int i = PastEmployer1; i <= PastEmployer3; ++i)
        if (Blocks[i].Add->GetChecked() && !anyAnswer(Blocks[i], nullptr)) {
            Blocks[i].Add->SetStateWithNoEvent(false);
            ToggleBlock(Blocks[i]);
        }
}

bool TfrmEmpASAP::IsDuplicateSSN()
{
    const QString number = pdeSSN->GetEditText();
    if (number.isEmpty() || db1->ExecuteCommand(Sql("EXECUTE ExistEmployeeSSN ?, 'AAAAAAAA'", number)).toInt() == 0)
        return false;
    ShowMessageBox(
        {.Text =
             "The Social security number used by this new employee is a duplicate of an existing social security \nnumber.  Change the SSN to a valid one, or remove the SSN and try \nsaving the employee again.",
         .Type = TMsgType::Error});
    pdeSSN->SetFocus();
    return true;
}
