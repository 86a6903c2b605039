#include "foundation/database/SqlText.h"
#include "foundation/user/User.h"
#include "history/HistoryCallReport.h"
#include "platform/net/Mail.h"
#include "screens/register/ScreenRegister.h"
#include "support/AgencyTest.h"

class SendResumes : public AgencyTest
{
protected:
    ~SendResumes() override { User = {}; }
    static void MailToClient(TForm &form)
    {
        auto &editor = dynamic_cast<TfrmHistoryCallReport &>(form);
        editor.pdckOther->SetChecked(true);
        editor.pdeOther->SetEditText("client@example.com");
        editor.bSaveClick();
        if (editor.ModalResult() == mrNone)
            editor.SetModalResult(mrCancel);
    }
};

TEST_F(SendResumes, GoBehindACoverAndAreKept)
{
    const QString order = db1->ExecuteCommand("SELECT MIN(Order_ID) FROM OrderMaster "
                                              "WHERE OrderType = 'T' AND TakenContactKey > ''"),
                  customer = db1->ExecuteCommand(Sql("SELECT Customer_ID FROM OrderMaster WHERE Order_ID = ?", order));
    const auto send = [&] {
        OpenScreen(TLoader::DoSendResume,
                   {.Key = "00000004,00000005", .Context = "EMAIL", .More = {order, customer}, .Modal = true});
    };
    db1->ExecuteCommand("DELETE FROM Resume WHERE Employee_ID IN ('00000004', '00000005')");
    send();
    EXPECT_TRUE(TakeMessages().startsWith("There is no resume on file for"));

    for (const char *employee : {"00000004", "00000005"})
        db1->ExecuteCommand(Sql("INSERT INTO Resume (Employee_ID, Resume_RTF) VALUES (?, ?)", employee,
                                QString("{\\rtf1 Worked at Harbor %1\\par}").arg(employee)));
    QByteArray sent;
    Replace(MailHook, [&](const TMail &mail, bool) {
        QFile file(mail.Attachments.value(0));
        if (file.open(QFile::ReadOnly))
            sent = file.readAll();
    });
    WhenModal(MailToClient);
    Answer(mrYes); // a follow-up
    send();
    EXPECT_EQ(TakeMessages(), "Schedule followup planner item?");
    EXPECT_TRUE(sent.contains("Harbor 00000004") && sent.contains("Harbor 00000005")) << sent.size();
    EXPECT_EQ(db1->ExecuteCommand(Sql("SELECT COUNT(*) FROM resumestatus "
                                      "WHERE OrderKey = ? AND EmployeeKey IN ('00000004', '00000005')",
                                      order)),
              "2");
    EXPECT_EQ(db1->ExecuteCommand("SELECT COUNT(*) FROM Planner "
                                  "WHERE Comment LIKE 'Followup on resumes sent to%' "
                                  "AND DatetimeSuggested > GETDATE() AND DATEDIFF(day, 0, DatetimeSuggested) % 7 < 5"),
              "2"); // not on a weekend

    // Each as a file of its own, namesakes too.
    Configure("Korvel\\Quillon\\SendResumesIndividually");
    Configure("Korvel\\Quillon\\IgnoreIndividualEmailTemplate");
    db1->ExecuteCommand("UPDATE EmployeeMaster SET First_Name = 'Pat', Middle_Name = '', Last_Name = 'Reed' "
                        "WHERE Employee_ID IN ('00000004', '00000005')");
    qsizetype files = 0;
    Replace(MailHook, [&](const TMail &mail, bool) { files = mail.Attachments.size(); });
    WhenModal(MailToClient);
    Answer(mrNo);
    send();
    EXPECT_EQ(TakeMessages(), "Schedule followup planner item?");
    EXPECT_EQ(files, 2);
}

TEST_F(SendResumes, OnePersonsGoesToWhomeverTheUserNames)
{
    db1->ExecuteCommand("DELETE FROM Resume WHERE Employee_ID = '00000004'");
    db1->ExecuteCommand("INSERT INTO Resume (Employee_ID, Resume_RTF) VALUES ('00000004', '{\\rtf1 Harbor\\par}')");
    const auto send = [this] {
        WhenModal(MailToClient);
        OpenScreen(TLoader::DoSendResume, {.Key = "00000004", .Context = "EMAIL"});
    };
    const QString sendouts = "SELECT COUNT(*) FROM resumestatus WHERE EmployeeKey = '00000004' AND OrderKey IS NULL";
    Replace(MailHook, [](const TMail &, bool) { throw EMail("The server is down"); });
    Answer(mrOk);
    Answer(mrNo); // don't save
    send();
    EXPECT_TRUE(TakeMessages().contains("The server is down"));
    EXPECT_EQ(Stored(sendouts), "0"); // nobody has got it
    QStringList sent;
    Replace(MailHook, [&](const TMail &mail, bool) { sent << mail.To + mail.Attachments; });
    Answer(mrNo);
    send();
    EXPECT_EQ(TakeMessages(), "Schedule followup planner item?");
    EXPECT_TRUE(sent.value(0) == "client@example.com" && sent.value(1).endsWith("Resume.rtf"));
    EXPECT_EQ(Stored("SELECT TOP 1 Employee_ID + Comment FROM History ORDER BY History_ID DESC"),
              "00000004Resume sent via email.");
    EXPECT_EQ(Stored(sendouts), "1");
}
