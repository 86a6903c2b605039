// A résumé becomes an employee: what is read of it, what is stored, and what happens when something is in the way.
#include "employees/import/ResumeImport.h"

#include "controls/grids/JexGridSQL.h"
#include "foundation/database/SqlText.h"
#include "platform/Exception.h"
#include "platform/forms/ReadDocument.h"
#include "platform/system/SaveFile.h"
#include "support/AgencyTest.h"
#include "support/ProcessorTimer.h"

#include <QDir>
#include <QFile>

namespace
{
class ResumeImport : public AgencyTest
{
protected:
    // Somebody in the sample agency has Hector Marchetti's first name and telephone.
    ResumeImport() { db1->ExecuteCommand("UPDATE EmployeeMaster SET Phone = NULL WHERE Phone = '3095557873'"); }
    // Names are those of tests/employees/resumes.
    QString Resume(const QString &name)
    {
        const QString copy = FFolder.filePath(name);
        QFile::copy(QStringLiteral(KORVEL_SOURCE_DIR "/tests/employees/resumes/") + name, copy);
        return copy;
    }
    // Opens the wizard, leads it to the preview of what was read, and hands it over.
    void Import(const QString &name, std::function<void(TSingleResumeImportForm &)> work)
    {
        WhenModal([=, this, work = std::move(work)](TForm &form) {
            auto &wizard = static_cast<TSingleResumeImportForm &>(form);
            Type(&wizard, "SourceDocumentFile", Resume(name));
            for (TJexCombo *field :
                 {wizard.pdcmbBranchID, wizard.pdcmbServiceArea, wizard.pdcmbClassification, wizard.pdcmbSource})
                if (field->GetEditText().isEmpty())
                    field->SetItemIndex(0);
            Click(wizard.btnNext);
            SavePicture(&wizard, "ResumeImportDocument");
            Click(wizard.btnNext);
            work(wizard);
            if (!wizard.ModalResult())
                wizard.Close();
        });
        EXPECT_TRUE(OpenScreen(TLoader::ExecuteResumeImport));
    }
    static QString People() { return AgencyTest::Stored("SELECT COUNT(*) FROM EmployeeMaster"); }
    static QString Cells(const QTreeWidget *list)
    {
        QStringList rows;
        for (int row = 0; row < list->topLevelItemCount(); ++row) {
            QStringList cells;
            for (int column = 0; column < list->columnCount(); ++column)
                cells << list->topLevelItem(row)->text(column).section('\n', 0, 0);
            rows << cells.join('|');
        }
        return rows.join('\n');
    }
};
} // namespace

TEST_F(ResumeImport, DocumentsOfAllKindsTellWhoItIs)
{
    const struct {
        const char *File, *Person, *School, *Position;
    } resumes[] = {
        {"Whitcombe.docx",
         "Danielle Whitcombe|4412 Mill Lane|Apt 3B|Springfield IL 62702|2175555638|danielle.whitcombe@mail.example",
         "Lincoln Land Community College|2014-05|Accounting",
         "Prairie Logistics, Inc.|Accounts Payable Clerk|2018-06|"},
        {"Marchetti.pdf", "Hector Marchetti|4383 Prairie Road||Peoria IL 61614|3095557873|hmarchetti@mail.example",
         "Woodruff High School|2009-|", "River City Distribution|Forklift Operator|2016-05|"},
        {"Fairchild.rtf", "Joanna Fairchild-Moss|P.O. Box 118||Athens IL 62613|2175553588|jfm1984@mail.example",
         "University of Illinois|2014-|Nursing", "Memorial Hospital of Menard|Registered Nurse|2014-|"},
        {"Goddard.html", "Fiona Goddard|4151 Highland Street||Chatham IL 62629|2175555638|fgoddard@mail.example",
         "Glenwood High School|2012-|", "Prairie State Records Office|Data Entry Clerk|2013-06|2019-08"},
    };
    const TResumeWords words{.States = {{"IL", "IL"}, {"ILLINOIS", "IL"}}};
    for (const auto &each : resumes) {
        SCOPED_TRACE(each.File);
        TRichEdit text;
        ReadDocument(Resume(each.File), text);
        EXPECT_TRUE(text.RtfText().startsWith("{\\rtf"));
        const TParsedResume read = ParseResume(text.PlainText(), words);
        EXPECT_EQ(QStringList({read.FirstName + ' ' + read.LastName, read.Address1, read.Address2,
                               read.City + ' ' + read.State + ' ' + read.PostalCode, read.Phone, read.EmailAddress})
                      .join('|'),
                  each.Person);
        const TParsedSchool school = read.Schools.value(0);
        EXPECT_EQ(school.Name + '|' + school.DegreeDate + '|' + school.Major, each.School);
        const TParsedPosition position = read.Positions.value(0);
        EXPECT_EQ(position.Employer + '|' + position.Title + '|' + position.Start + '|' + position.End, each.Position);
    }
    const QString renamed = FFolder.filePath("Whitcombe.txt"); // a program wanted texts
    ASSERT_TRUE(QFile::copy(Resume("Whitcombe.docx"), renamed));
    TRichEdit text;
    ReadDocument(renamed, text);
    EXPECT_TRUE(text.PlainText().contains("4412 Mill Lane"));

    const QByteArray office = "\xd0\xcf\x11\xe0\xa1\xb1\x1a\xe1" + QByteArray(504, '\0');
    const std::tuple<const char *, QByteArray, const char *> others[] = {
        {"mail.rtf", QByteArray("{\\rtf1 Dora}\0", 13), "Dora"}, // as mail programs save it
        {"accents.txt", "Jose\u0301", "Jos\u00e9"},
        {"old.txt", "Dora Lane\r\n\x1a", "Dora Lane\n"},
        {"later.rtf", QByteArray("\r\n{\\rtf1 Dora Lane}\0", 20), "Dora Lane"},
        {"noise.txt", QByteArray("\x01\x02\x03\x00\x05 and so on", 15), "noise.txt contains no readable text."},
        {"lines.txt", "Dora Lane\vClerk, part\x1etime", "Dora Lane\nClerk, part-time"},
        {"joined.html", "<html>So\ufb01a <b>Gri\ufb03</b>n", "Sofia Griffin"},
        {"page.doc", "<!DOCTYPE html>\n<html><body>Dora Lane</body></html>", "Dora Lane"}, // as websites name it
        {"locked.docx", office, "locked.docx is protected with a password."},
        {"locked.doc", office + QByteArray("\xec\xa5\xc1\0\0\0\0\0\0\0\0\x13", 12),
         "locked.doc is protected with a password."},
        {"locked.pdf", "%PDF-1.6\ntrailer <</Encrypt 5 0 R>>", "locked.pdf is protected with a password."}};
    for (const auto &[name, bytes, expected] : others) {
        SaveFile(FFolder.filePath(name), bytes);
        TRichEdit text;
        QString read;
        try {
            ReadDocument(FFolder.filePath(name), text);
            read = text.PlainText();
        } catch (const Exception &error) {
            read = error.Message();
        }
        EXPECT_EQ(read, expected);
    }
}

// Who sends it needn't mean well.
TEST_F(ResumeImport, NoDocumentKeepsTheProgramBusy)
{
    QByteArray rtf = "{\\rtf1 ",
               html = QByteArray("<div>").repeated(100'000) + "Dora" + QByteArray("</div>").repeated(100'000);
    for (int i = 0; i < 20'000; ++i)
        rtf += "{\\b Dora }{\\i Dora}";
    const auto times = [](int count, const char *text) { return QByteArray(text).repeated(count); };
    QByteArray cells = "{\\rtf1 Dora\\par";
    for (int i = 0; i < 30'000; ++i)
        cells += (i % 60 ? "\\cellx" : "\\intbl\\cell\\row\\trowd\\cellx") + QByteArray::number(i * 100);
    QByteArray mails = "MIME-Version: 1.0\n\nDora"; // each is attached to the next one
    for (int i = 0; i < 3000; ++i) {
        const QByteArray line = "\n--b" + QByteArray::number(i);
        mails = "MIME-Version: 1.0\nContent-Type: multipart/mixed; boundary=" + line.mid(3) + "\n" + line + "\n\nDora" +
                line + "\nContent-Disposition: attachment; filename=a.doc\n\n" + mails + line + "--\n";
    }
    const std::pair<const char *, QByteArray> documents[] = {
        {"mails.doc", mails},
        {"joined.txt", "Dora" + times(20'000, " \xef\xac\x81")},
        {"deep.html", html},
        {"sections.html", "<html>" + times(50'000, "<section>") + "Dora"},
        {"wide.html", "Dora<table>" + times(200, "<tr><td colspan=\"20000\">x") + "</table>"},
        {"ragged.html", "Dora<table><tr>" + times(3000, "<td>x") + times(3000, "<tr><td>x") + "</table>"},
        {"styles.html", "<style>" + times(100'000, "p {} ") + "</style>Dora" + times(3000, "<p>x</p>")},
        {"long.rtf", rtf + '}'},
        {"tabs.rtf", "{\\rtf1 " + times(5000, "\\tx1") + times(5000, " Dora\\par") + '}'},
        {"cells.rtf", cells + "\\row}"}};
    for (const auto &[name, bytes] : documents) {
        SaveFile(FFolder.filePath(name), bytes);
        const ProcessorTimer timer;
        TRichEdit text;
        ReadDocument(FFolder.filePath(name), text);
        EXPECT_TRUE(text.PlainText().startsWith("Dora")) << name;
        EXPECT_LT(timer.elapsed(), 3000) << name;
    }
}

TEST_F(ResumeImport, PositionsAreFoundHoweverTheyAreWritten)
{
    const std::pair<const char *, const char *> forms[] = {
        {"Clerk, Old Mill Co., Peoria, IL, 3/2014 - 5/2019\nFiled.\nTyped.",
         "Old Mill Co.|Clerk|2014-03|2019-05|Filed.+Typed."},
        {"Employer: Old Mill\nPosition: Clerk\nDates: Mar 2014 to date\nDuties: Filed.",
         "Old Mill|Clerk|2014-03||Filed."},
        {"Old Mill, Peoria (IL)\nClerk\n3/2014 - 5/2019", "Old Mill|Clerk|2014-03|2019-05|"},
        {"2014-2019   Old Mill, Peoria, IL\n            Clerk\n            Filed.",
         "Old Mill|Clerk|2014-|2019-|Filed."},
        {"Driver Logistics Inc.\nWarehouse Worker II\n3/2014 - 5/2019\nPacked.",
         "Driver Logistics Inc.|Warehouse Worker II|2014-03|2019-05|Packed."},
        {"Cook County Hospital\nNursing Assistant\n3/2014 - 5/2019\nFiled.",
         "Cook County Hospital|Nursing Assistant|2014-03|2019-05|Filed."},
        {"Old Mill            Peoria, IL\n\nClerk        since June 2014\n\n* Filed", "Old Mill|Clerk|2014-06||Filed"},
        {"Clerk\nOld Mill \u00b7 Full-time\nFall 2014 \u2013 Present\nPeoria, Illinois, United States\nFiled.",
         "Old Mill|Clerk|2014-||Filed."}};
    for (const auto &[text, expected] : forms) {
        SCOPED_TRACE(text);
        const QList<TParsedPosition> found = ParseResume("Ann Lee\n\nWORK HISTORY\n" + QString(text), {}).Positions;
        ASSERT_EQ(found.size(), 1);
        EXPECT_EQ(QStringList({found[0].Employer, found[0].Title, found[0].Start, found[0].End,
                               QString(found[0].Description).replace('\n', '+')})
                      .join('|'),
                  expected);
    }
}

// Whole résumés, each below the jobs that a reader finds there.
TEST_F(ResumeImport, TheJobsOfAllKindsOfPeopleAreFound)
{
    QFile file(QStringLiteral(KORVEL_SOURCE_DIR "/tests/employees/resumes/layouts.txt"));
    ASSERT_TRUE(file.open(QFile::ReadOnly));
    QStringList jobs;
    QString text;
    const auto compare = [&] {
        QStringList found;
        for (const TParsedPosition &each : ParseResume(text, {}).Positions)
            found << each.Employer + '|' + each.Title + '|' + each.Start + '|' + each.End;
        EXPECT_EQ(found.join('\n'), jobs.join('\n'));
        jobs.clear();
        text.clear();
    };
    for (const QString &line : QString::fromUtf8(file.readAll()).split('\n'))
        if (!line.startsWith("== ")) {
            text += line + '\n';
        } else {
            if (!text.isEmpty())
                compare();
            jobs << line.mid(3);
        }
    compare();
}

// Beside the jobs stands a column with icons; each blank is four signs, as a widespread word processor writes them.
TEST_F(ResumeImport, APageOfTwoColumnsIsUntangled)
{
    Import("Whitman.pdf", [](TSingleResumeImportForm &wizard) {
        EXPECT_EQ(Cells(wizard.ParsePastEmployersView),
                  "Heartland Snacks|Packer|2020-09||Packs 600 boxes every shift.\n"
                  "Tremont Plastics|Line Worker|2017-07|2020-08|Trimmed parts and packed them.");
        EXPECT_EQ(Cells(wizard.ParseSchoolsView), "Eisenhower High School|2017-|");
        EXPECT_EQ(wizard.pdedtProofLast->GetEditText() + wizard.pdedtProofPhone->GetEditText(), "Whitman2175550158");
    });
}

TEST_F(ResumeImport, AnAddressBehindALinkIsFound)
{
    SaveFile(FFolder.filePath("link.html"), "Nora Feldt<br><a href=\"mailto:nora@mail.example?subject=Hi\">E-mail</a>");
    Import("link.html",
           [](TSingleResumeImportForm &wizard) { EXPECT_EQ(wizard.EmailAddress->GetEditText(), "nora@mail.example"); });
}

TEST_F(ResumeImport, PeopleAreNamedAndReachedHoweverTheyWriteIt)
{
    const std::pair<const char *, const char *> forms[] = {
        {"James Baker\nPeoria, IL \u2022 309-555-0143", "James Baker|Peoria IL |3095550143"},
        {"James Baker\nPeoria (IL) 61604", "James Baker|Peoria IL 61604|"},
        {"Nora Feldt, Forklift Operator\nEast Peoria, IL 309\u2013555\u20110143",
         "Nora Feldt|East Peoria IL |3095550143"},
        {"Line Cook\nNora Feldt\nPEORIA, ILLINOIS 61604\n309 - 555 - 0143", "Nora Feldt|Peoria IL 61604|3095550143"},
        {"MARIA DE LA CRUZ-FELDT\nPeoria, IL", "Maria De La Cruz-Feldt|Peoria IL |"},
        {"FELDT, NORA\n12 Mill Lane, Peoria, IL, USA", "Nora Feldt|Peoria IL |"},
        {"Nora Feldt\nPeoria, IL\n\nEXPERIENCE\nOld Mill\n309-555-0143\nClerk, 2014 - 2019", "Nora Feldt|Peoria IL |"}};
    for (const auto &[text, expected] : forms) {
        const TParsedResume read = ParseResume(text, {.States = {{"IL", "IL"}, {"ILLINOIS", "IL"}, {"LA", "LA"}}});
        EXPECT_EQ(read.FirstName + ' ' + read.LastName + '|' + read.City + ' ' + read.State + ' ' + read.PostalCode +
                      '|' + read.Phone,
                  expected);
    }
}

TEST_F(ResumeImport, APersonIsStoredWithSchoolsEmployersAndSkills)
{
    db1->ExecuteCommand(
        "INSERT INTO SKILLS_DAXTRA_SKILLS (daxtra_code, skill_id, mapping_status) VALUES ('RF scanner', '2040', 'P')");
    QDir(FFolder.path()).mkdir("done");
    SaveFile(FFolder.filePath("done/Marchetti.pdf"), "his father's");
    LogIn("RUTH");
    QString employee;
    Import("Marchetti.pdf", [&](TSingleResumeImportForm &wizard) {
        EXPECT_EQ(wizard.Caption(), "Résumé Import [Step 3 of 4]");
        EXPECT_EQ(Cells(wizard.ParseSkillsGrid), "Forklift|2010|Forklift\nInventory|2040|Inventory\n"
                                                 "Shipping and receiving|2030|Shipping and receiving\n"
                                                 "RF scanner|2040|Inventory\nSpanish|9010|Spanish\n"
                                                 "Order picker|2020|Picking and packing");
        wizard.ParseSkillsGrid->topLevelItem(4)->setCheckState(0, Qt::Unchecked);
        wizard.ParsePastEmployersView->topLevelItem(1)->setCheckState(0, Qt::Unchecked);
        SavePicture(&wizard, "ResumeImportPreview");
        EXPECT_EQ(LayoutFaults(&wizard), "");
        Type(&wizard, "pdedtProofPhone", "1 (309) 555-7873");
        wizard.rbMoveAfterImport->SetChecked(true);
        wizard.SaveFolder->SetEditText(FFolder.filePath("done"));
        Click(wizard.btnSave);
        EXPECT_EQ(wizard.lblStatus->text(), "Résumé Import Status: OK / Complete");
        SavePicture(&wizard, "ResumeImportResults");
        employee = Stored("SELECT MAX(Employee_ID) FROM EmployeeMaster");
        EXPECT_TRUE(wizard.lblEmployee->text().contains(employee));
    });
    EXPECT_EQ(TakeMessages(), "");
    EXPECT_EQ(db1->OKExecuteCommand(Sql("SELECT First_Name, Last_Name, Phone, Address1, City, StateCode, PostalCode, "
                                        "ResidenceCity, Status FROM EmployeeMaster WHERE Employee_ID = ?",
                                        employee),
                                    "|"),
              "Hector|Marchetti|3095557873|4383 Prairie Road|Peoria|IL|61614|Peoria|1|");
    EXPECT_TRUE(Stored("EmployeeMaster.WebRegistrationCode", employee).startsWith('E')); // for the web portal
    EXPECT_EQ(
        db1->GetOneColumn(Sql("SELECT institution_name + ' ' + End_Date FROM EmployeeEducation WHERE employee_id = ? "
                              "UNION ALL SELECT Company_Name + ' ' + Start_Date + ISNULL(End_Date, '') "
                              "FROM EmployeePastEmployer WHERE employee_id = ? UNION ALL SELECT Skill_ID "
                              "FROM EmployeeSkill WHERE EMPLOYEE_ID = ? ORDER BY 1 DESC",
                              employee, employee, employee),
                          1)
            .join('|'),
        "Woodruff High School 2009|River City Distribution 052016|2040|2030|2020|2010");
    EXPECT_EQ(Stored(Sql("SELECT COUNT(*) FROM EmployeeServiceArea A "
                         "JOIN EmployeeMaster E ON E.Employee_ID = A.Employee_ID AND E.service_area = A.Service_Area "
                         "WHERE E.Employee_ID = ?",
                         employee)),
              "1"); // by which matches find people
    EXPECT_TRUE(Stored(Sql("SELECT Resume_Text FROM Resume WHERE Employee_ID = ?", employee)).contains("MARCHETTI"));
    EXPECT_EQ(Stored(Sql("SELECT AttachType FROM History WHERE Employee_ID = ?", employee)), "Marchetti.pdf");
    EXPECT_FALSE(QFile::exists(FFolder.filePath("Marchetti.pdf")));
    EXPECT_EQ(QDir(FFolder.filePath("done")).entryList(QDir::Files).size(), 2);
}

TEST_F(ResumeImport, WhoIsOnFileIsNoticedFirst)
{
    db1->ExecuteCommand("UPDATE EmployeeMaster SET First_Name = N'Fióna', Last_Name = N'Göddàrd', " // once with accents
                        "ApprovalPending = GETDATE(), ApprovalPendingType = 'DVKNEW' WHERE Employee_ID = '00000025'");
    const QString before = People();
    Import("Goddard.html", [&](TSingleResumeImportForm &wizard) {
        WhenModal([](TForm &similar) {
            EXPECT_EQ(similar.Find<TJexGridSQL>("viewGridSQL")->CellText("Employee ID"), "00000025");
            similar.Close();
        });
        Answer(mrNo);
        Click(wizard.btnSave);
        EXPECT_TRUE(TakeMessages().startsWith("Fiona Goddard may be on file already."));
        EXPECT_EQ(wizard.pcEnhImport->ActivePage(), wizard.ParsePreview);
    });
    EXPECT_EQ(People(), before);
}

TEST_F(ResumeImport, AfterAnUnreadableDocumentComesAnother)
{
    Import("Marchetti.pdf", [&](TSingleResumeImportForm &wizard) {
        Click(wizard.btnBack);
        Click(wizard.btnBack);
        QFile empty(FFolder.filePath("empty.txt"));
        ASSERT_TRUE(empty.open(QFile::WriteOnly));
        empty.close();
        Type(&wizard, "SourceDocumentFile", empty.fileName());
        Click(wizard.btnNext);
        TakeMessages();
        EXPECT_EQ(wizard.pcEnhImport->ActivePage(), wizard.RtfPreview);
        EXPECT_FALSE(wizard.btnNext->isEnabled());
        Click(wizard.btnBack);
        EXPECT_TRUE(wizard.btnNext->isEnabled());
    });
}

TEST_F(ResumeImport, AFailureLeavesNobodyHalf)
{
    db1->ExecuteCommand("ALTER TABLE EmployeeEducation ADD CONSTRAINT CK_Test CHECK (institution_name <> 'Nowhere')");
    const QString before = People();
    Import("Marchetti.pdf", [&](TSingleResumeImportForm &wizard) {
        wizard.ParseSchoolsView->topLevelItem(0)->setText(0, "Nowhere");
        Click(wizard.btnSave);
        TakeShown();
        TakeMessages();
        EXPECT_EQ(wizard.lblStatus->text(), "Résumé Import Status: Failed / Incomplete");
        EXPECT_FALSE(wizard.btnOpenEmployee->isEnabled());
        EXPECT_EQ(People(), before);
        Click(wizard.btnBack); // what was corrected is still there
        EXPECT_EQ(wizard.pdedtProofLast->GetEditText(), "Marchetti");
    });
    EXPECT_TRUE(QFile::exists(FFolder.filePath("Marchetti.pdf")));
}
