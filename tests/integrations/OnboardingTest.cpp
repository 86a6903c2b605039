#include "controls/grids/JexGridSQL.h"
#include "foundation/database/SqlText.h"
#include "foundation/database/StoredProcedure.h"
#include "platform/forms/SmoothMenu.h"
#include "support/AgencyTest.h"

#include <QTemporaryDir>

class OnboardingFiles : public AgencyTest
{
protected:
    OnboardingFiles()
    {
        Configure("Onboarding\\Default Provider", "EF");
        Configure("Onboarding\\CipherProgram", FFolder.filePath("cipher"));
        QFile program(FFolder.filePath("cipher")); // what it "enciphers" stands back to front
        EXPECT_TRUE(program.open(QFile::WriteOnly) &&
                    program.write("#!/bin/sh\n[ \"$1\" = decipher ] && exec rev\nexit 3\n") > 0);
        program.setPermissions(QFile::ReadOwner | QFile::ExeOwner);
    }
    static QByteArray Enciphered(const QStringList &lines)
    {
        QByteArray file;
        for (QString line : lines) {
            std::reverse(line.begin(), line.end());
            file += line.toUtf8() + "\r\n";
        }
        return file;
    }
    static void Receive(const char *name, const QByteArray &body, QDate written = QDate::currentDate())
    {
        TStoredProcedure add("ONBOARDING_ADD_INBOUND");
        add.ParamByName("FileName").SetAsString(name);
        add.ParamByName("FileBody").SetAsBytes(body);
        add.ParamByName("FileDate").SetAsDateTime(written);
        add.Execute();
    }
    const QTemporaryDir FFolder;
};

// The service goes on by the key that it was given.
TEST_F(OnboardingFiles, ReachWhoWasMergedMeanwhile)
{
    db1->ExecuteCommand("UPDATE ONBOARDING_REQUESTS SET merged_id = '00009998' WHERE EMPLOYEE_ID = '00000152'");
    Receive("late.txt", Enciphered({"VASK_EID|Phone", "00009998|(217) 555-0002"}));
    Receive("older.txt", Enciphered({"VASK_EID|Phone", "00009998|(217) 555-0003"}),
            QDate::currentDate().addDays(-3)); // chosen together with it
    LogIn("OWEN");                             // he takes up what he may not read
    auto *menu = Open(TLoader::LoadOnboardingSummary)->Find<TJexSmoothMenu>("mnuMain");
    {
        const auto colleague = Connect(); // is at it
        const RecordLock lock(*colleague, "Import of onboarding files", {});
        EXPECT_TRUE(Raises([&] { menu->Click(menu->MenuItemByCaption("Process Files")); }));
        EXPECT_TRUE(TakeShown().startsWith("Import of onboarding files is in use by "));
    }
    for (const char *text : {"%PDF-1.4 signed", "%PDF-1.4 signed again"}) {
        Receive("w4_00009998.pdf", Enciphered({QString::fromLatin1(QByteArray(text).toBase64())}));
        menu->Click(menu->MenuItemByCaption("Process Files"));
        Serve();
        EXPECT_FALSE(TakeMessages().contains("Bad File"));
    }
    EXPECT_EQ(Stored("EmployeeMaster.Phone", "00000152"), "2175550002");
    EXPECT_EQ(db1->GetOneColumn("SELECT inbound_filename FROM ONBOARDING_INBOUND_OBJECTS WHERE is_processed = 1", 1),
              QStringList("w4_00000152.pdf"));
}

TEST_F(OnboardingFiles, ChangeTheirEmployeesOrAreMarkedAsBad)
{
    Receive("good.txt", Enciphered({"VASK_EID|Address1|City|ShoeSize|Phone|PostalCode|State|Email",
                                    "00000151|1 O'Hara Way||44|(217) 555-0001|62701-1234|Illinois|N/A",
                                    "00000152|2 Main St|Springfield||||"}));
    Receive("unknown.txt", Enciphered({"VASK_EID|Address1", "00009999|Nowhere"}));
    Receive("shifted.txt", Enciphered({"VASK_EID|Address1|City", "00000152|3 Elm St | Apt 5|Salem"}));
    Receive("noise.txt", QByteArray("\x01\x02nonsense\xff"));
    Receive("../w4.pdf", Enciphered({QString::fromLatin1(QByteArray("%PDF-1.4 signed").toBase64())}));
    Receive("empty.pdf", QByteArray(1, '\0'));
    const QString phone = Stored("EmployeeMaster.Phone", "00000152");
    db1->ExecuteCommand("UPDATE EmployeeMaster SET ResidenceAddress1 = Address1, ResidencePostalCode = PostalCode, "
                        "Address2 = 'Apt 5', StateCode = 'OH', InternetSMTPEmail = 'ann@mail.example' "
                        "WHERE Employee_ID = '00000151' UPDATE EmployeeMaster SET ResidenceAddress1 = 'With her aunt' "
                        "WHERE Employee_ID = '00000152'");

    TForm *screen = Open(TLoader::LoadOnboardingSummary);
    SavePicture(screen, "onboarding");
    auto *requests = screen->Find<TJexGridSQL>("viewGridSQL");
    EXPECT_EQ(requests->GetRowCount(), 3);
    EXPECT_EQ(requests->CellText("Status", 1), "200 - In progress");
    auto *menu = screen->Find<TJexSmoothMenu>("mnuMain");
    Configure("Onboarding\\CipherProgram", FFolder.filePath("missing"));
    menu->Click(menu->MenuItemByCaption("Process Files"));
    const QString stopped = TakeMessages();
    EXPECT_TRUE(stopped.startsWith("PDF Files have been found that are empty")) << stopped.toStdString();
    EXPECT_TRUE(stopped.contains("The other files are still waiting"))
        << stopped.toStdString(); // and none of them is bad
    Configure("Onboarding\\CipherProgram", FFolder.filePath("cipher"));
    menu->Click(menu->MenuItemByCaption("Process Files"));
    Serve();
    const QString messages = TakeMessages();
    EXPECT_TRUE(messages.contains(
        "Employees Successfully Imported: 2\nEmployees Not Successfully Imported: 2\nFiles Successfully Imported: 2\nFiles Not Successfully Imported: 3\n\nBad File names are: "
        "noise.txt, shifted.txt, unknown.txt"))
        << messages.toStdString();
    EXPECT_TRUE(messages.contains("Employee has invalid Employee Key."));

    EXPECT_EQ(Stored("EmployeeMaster.Address1", "00000151"), "1 O'Hara Way");
    EXPECT_EQ(Stored("EmployeeMaster.ResidenceAddress1", "00000151"), "1 O'Hara Way"); // who lives there
    EXPECT_EQ(Stored("SELECT E.Phone + E.PostalCode + E.PostalCodePlus + G.City FROM EmployeeMaster E "
                     "JOIN CodeGeoLocation G ON G.GeoLocationKey = E.GeoLocationKey WHERE Employee_ID = '00000151'"),
              "2175550001627011234Springfield");
    EXPECT_EQ(Stored("SELECT ISNULL(Address2, '') + StateCode + InternetSMTPEmail FROM EmployeeMaster "
                     "WHERE Employee_ID = '00000151'"),
              "ILann@mail.example"); // the old flat isn't at the new address
    EXPECT_EQ(Stored("EmployeeMaster.ResidenceAddress1", "00000152"), "With her aunt");
    EXPECT_EQ(Stored("EmployeeMaster.Phone", "00000152"), phone); // what was left empty stays
    EXPECT_EQ(Stored("SELECT value FROM ONBOARDING_INBOUND_VALUES WHERE field_name = 'ShoeSize' AND value > ''"), "44");
    EXPECT_EQ(Stored("SELECT last_status FROM ONBOARDING_REQUESTS WHERE EMPLOYEE_ID = '00000152'"), "500");
    EXPECT_EQ(Stored("SELECT CONVERT(varchar(20), value) FROM ONBOARDING_INBOUND_OBJECTS WHERE is_processed = 1"),
              "%PDF-1.4 signed");
    EXPECT_EQ(Stored("SELECT COUNT(*) FROM ONBOARDING_INBOUND_OBJECTS WHERE IsBadFile = 1"), "1");
    EXPECT_EQ(screen->Find<TJexGridSQL>("viewGridSQL")->GetRowCount(), 1); // the others are done
}

// What comes once more, with others or damaged, undoes nothing.
TEST_F(OnboardingFiles, LeaveWhatTheOfficeHasCorrected)
{
    auto *menu = Open(TLoader::LoadOnboardingSummary)->Find<TJexSmoothMenu>("mnuMain");
    const auto process = [&](const char *name, const QStringList &lines) {
        Receive(name, Enciphered(lines));
        menu->Click(menu->MenuItemByCaption("Process Files"));
        Serve();
        return TakeMessages();
    };
    const QString names = "VASK_EID|Phone|Address1|Address2", first = "00000152|(217) 555-0001|1 Old Street|Apt 5",
                  signedOne = QString::fromLatin1(QByteArray("%PDF-1.4 signed").toBase64());
    const auto stored = [] {
        return Stored("SELECT Phone + ' ' + Address1 + ' ' + Address2 FROM EmployeeMaster "
                      "WHERE Employee_ID = '00000152'");
    };
    EXPECT_TRUE(process("two.txt", {names, first, "00009999|(217) 555-0002||"}).contains("invalid Employee Key"));
    db1->ExecuteCommand("UPDATE EmployeeMaster SET Phone = '2175550009', Address1 = '7 Moved Avenue' "
                        "WHERE Employee_ID = '00000152'");
    process("two.txt", {names, first, "00000151|(217) 555-0002||"});
    EXPECT_EQ(stored(), "2175550009 7 Moved Avenue Apt 5");
    EXPECT_EQ(Stored("EmployeeMaster.Phone", "00000151"), "2175550002");
    process("three.txt", {names, "00000152||1 NEW STREET|Apt 5"}); // an address is one answer
    process("four.txt", {names, "00000152|(217) 555-0001|1 New Street|Apt 5"});
    EXPECT_EQ(stored(), "2175550009 1 New Street Apt 5");
    db1->ExecuteCommand("EXECUTE ONBOARDING_REQUEST '00000152'");
    process("five.txt", {names, first}); // asked anew, he says so again
    EXPECT_EQ(stored(), "2175550001 1 Old Street Apt 5");

    const QString document = "SELECT CONVERT(varchar(30), value) FROM ONBOARDING_INBOUND_OBJECTS "
                             "WHERE inbound_filename = 'w4.pdf' AND is_processed = 1";
    process("w4.pdf", {signedOne});
    EXPECT_TRUE(process("w4.pdf", {signedOne.left(3)}).contains("Bad File"));
    EXPECT_EQ(Stored(document), "%PDF-1.4 signed");
    process("w4.pdf", {QString::fromLatin1(QByteArray("%PDF-1.4 corrected").toBase64())});
    EXPECT_EQ(Stored(document), "%PDF-1.4 corrected");
    EXPECT_EQ(Stored("SELECT COUNT(*) FROM ONBOARDING_INBOUND_OBJECTS"), "1");
}
