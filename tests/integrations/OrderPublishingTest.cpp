#include "desktop/workstation/Workstation.h"
#include "platform/system/OpenUrl.h"
#include "support/AgencyTest.h"

#include <QDir>
#include <QTemporaryDir>

class OrderPublishing : public AgencyTest
{
protected:
    static QString Read(const QString &name)
    {
        QFile file(name);
        return file.open(QFile::ReadOnly) ? QString::fromLatin1(file.readAll()) : QString();
    }
    static void Write(const QString &name, const QByteArray &text)
    {
        QFile file(name);
        EXPECT_TRUE(file.open(QFile::WriteOnly) && file.write(text) == text.size());
    }
    void Publish()
    {
        TForm *screen = Open(TLoader::PublishOrders);
        SavePicture(screen, "publish-orders");
        Press(Qt::Key_F9);
        if (screen == Opened())
            screen->Close();
        Serve();
    }
};

TEST_F(OrderPublishing, WritesAPageForEachOrderAndListsThem)
{
    const QTemporaryDir folder;
    const QDir site(folder.filePath("site"));
    const QString geo = folder.filePath("geo.html");
    Write(geo,
          "<h1>$$OrderType$$</h1>$$RepeatRow$$<li>$$City$$: $$bestjobtitle$$ $$Unknown$$</li>\n$$repeatrow$$Zürich");
    Replace(WorkStation, {});
    Replace(OpenUrlHook, [](const QUrl &) { return true; });
    WorkStation.OrderOutputDir = site.path();
    WorkStation.OrderGeoIndexTemplate = geo;
    db1->ExecuteCommand(
        "UPDATE OrderMaster SET WebIsPublished = 0 UPDATE OrderMaster "
        "SET WebIsPublished = 1, Status = '1', OrderType = 'T', End_Estimate_Date = NULL, PurchaseOrderRequired = 0, "
        "InvoiceField01Required = 0, InvoiceField02Required = 0, InvoiceField03Required = 0, "
        "Client_Job_Title = N'Señor <b>Clerk</b> $$OrderKey$$' WHERE Order_ID IN ('00000012', '00000013', '00000014') "
        "UPDATE OrderMaster SET PurchaseOrderRequired = 1, PurchaseOrder = '' WHERE Order_ID = '00000013' "
        "UPDATE OrderMaster SET End_Estimate_Date = GETDATE() - 2 WHERE Order_ID = '00000014' "
        "UPDATE OrderMaster SET User_Owner = 'OWEN', WebSMTPEmailReply = (SELECT InternetSMTPEmail FROM CFG_UserProfile "
        "WHERE User_ID = 'LEO') WHERE Order_ID = '00000012' UPDATE CFG_UserProfile SET Active = 0 WHERE User_ID = 'LEO'");
    Configure("Internet\\Web\\OrderPublisher\\PublishTemporaryUnfilled");
    Publish();
    const QString messages = TakeMessages();
    EXPECT_TRUE(messages.startsWith("Some orders have been removed from the Web Publishing list."));
    EXPECT_TRUE(messages.contains("The selected orders have been created"));
    EXPECT_EQ(QDir(site.filePath("orders")).entryList(QDir::Files), QStringList("om00000012.htm"));
    const QString order = Read(site.filePath("orders/om00000012.htm")), list = Read(site.filePath("TempIndexCity.htm"));
    EXPECT_TRUE(order.contains("<h1>Se&#241;or &lt;b&gt;Clerk&lt;/b&gt; $$OrderKey$$</h1>")) << order.toStdString();
    EXPECT_TRUE(order.contains(Stored("CFG_UserProfile.InternetSMTPEmail", "OWEN"))) << "Leo has left";
    EXPECT_TRUE(list.startsWith("<h1>Temporary</h1><li>")) << list.toStdString();
    EXPECT_TRUE(list.contains("Clerk&lt;/b&gt; $$OrderKey$$ $$Unknown$$</li>"));
    EXPECT_EQ(Read(site.filePath("CareerIndexCity.htm")), "<h1>Career</h1>" + QString::fromLatin1("Zürich"));
    EXPECT_TRUE(Read(site.filePath("TempIndexJob.htm")).contains("<a href=\"orders/om00000012.htm\">"));
    EXPECT_NE(Stored("OrderMaster.WebPublishDate", "00000012"), "");

    // Another day: what was published goes, what the agency has put there stays.
    Write(site.filePath("orders/own.htm"), "mine");
    db1->ExecuteCommand("UPDATE OrderMaster SET WebIsPublished = 0");
    Answer(mrNo);
    Publish();
    EXPECT_TRUE(TakeMessages().startsWith("You are about to replace the pages"));
    EXPECT_TRUE(QFile::exists(site.filePath("orders/om00000012.htm")));
    Answer(mrYes);
    Publish();
    EXPECT_EQ(QDir(site.filePath("orders")).entryList(QDir::Files), QStringList("own.htm"));
}
