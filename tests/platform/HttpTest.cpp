#include "platform/net/BrowserForm.h"
#include "platform/net/Soap.h"
#include "platform/system/OpenUrl.h"
#include "support/LoopbackServer.h"

#include <QProcess>
#include <QTemporaryDir>

TEST(Http, PostsAndReadsTheAnswer)
{
    QByteArray request;
    LoopbackServer server([&](const QByteArray &text) {
        request = text;
        return LoopbackServer::Answer{"no such page", 404};
    });
    const HttpResponse response = HttpSend({.Url = server.Address() + "/page",
                                            .Body = FormBody({{"a b", "1&2"}, {"c", "é"}}),
                                            .ContentType = "application/x-www-form-urlencoded",
                                            .UserName = "ann",
                                            .Password = "secret"});
    EXPECT_EQ(response.Status, 404);
    EXPECT_EQ(response.Body, "no such page");
    EXPECT_TRUE(request.startsWith("POST /page HTTP/1.1\r\n"));
    EXPECT_TRUE(request.endsWith("\r\n\r\na%20b=1%262&c=%C3%A9"));
    EXPECT_TRUE(request.contains("Authorization: Basic " + QByteArray("ann:secret").toBase64()));
}

TEST(Http, RefusesUnsafeAddresses)
{
    for (const char *address : {"http://example.com/", "ftp://127.0.0.1/", "file:///etc/passwd", "127.0.0.1", ""})
        EXPECT_THROW(HttpSend({.Url = address}), EHttp) << address;
}

TEST(Http, RefusesAServerThatCannotProveItsName)
{
    QTemporaryDir folder;
    QProcess make;
    make.setWorkingDirectory(folder.path());
    make.start("openssl", {"req", "-x509", "-newkey", "rsa:2048", "-nodes", "-keyout", "key.pem", "-out", "cert.pem",
                           "-days", "1", "-subj", "/CN=localhost"});
    if (!make.waitForFinished() || make.exitCode() != 0)
        GTEST_SKIP() << "no openssl program to make a certificate with";
    QProcess server;
    server.setWorkingDirectory(folder.path());
    server.start("openssl", {"s_server", "-accept", "127.0.0.1:0", "-cert", "cert.pem", "-key", "key.pem", "-www"});
    QByteArray port; // from the line "ACCEPT 127.0.0.1:40123"
    while (port.isEmpty() && (server.canReadLine() || server.waitForReadyRead(10000)))
        if (const QByteArray line = server.readLine(); line.startsWith("ACCEPT "))
            port = line.split(':').back().trimmed();
    try {
        HttpSend({.Url = "https://localhost:" + port});
        ADD_FAILURE() << "the certificate was not checked";
    } catch (const EHttp &error) {
        EXPECT_TRUE(error.Message().contains("certificate")) << error.what();
    }
    server.kill();
    server.waitForFinished();
}

TEST(Soap, CallsAnOperation)
{
    QByteArray request;
    QByteArray answer =
        "<s:Envelope xmlns:s=\"http://schemas.xmlsoap.org/soap/envelope/\"><s:Header><x/></s:Header><s:Body>"
        "<Branch_AddResponse xmlns=\"urn:x/\"><Branch_AddResult>7</Branch_AddResult><ErrorMessage>A &lt; "
        "B</ErrorMessage>"
        "</Branch_AddResponse></s:Body></s:Envelope>";
    LoopbackServer server([&](const QByteArray &text) {
        request = text;
        return LoopbackServer::Answer{answer, answer.contains("Fault") ? 500 : 200, "text/xml"};
    });
    const SoapService service(server.Address(), "urn:x/");
    const SoapService::Answer fields =
        service.Call("Branch_Add", {{"BranchName", "Smith & <Sons>\x01"}, {"BranchZip", ""}});
    EXPECT_EQ(fields.value("Branch_AddResult"), "7");
    EXPECT_EQ(fields.value("ErrorMessage"), "A < B");
    EXPECT_TRUE(request.contains("SOAPAction: \"urn:x/Branch_Add\""));
    EXPECT_TRUE(request.contains("<Branch_Add xmlns=\"urn:x/\"><BranchName>Smith &amp; &lt;Sons&gt;</BranchName>"))
        << request.constData();

    answer =
        "<s:Envelope xmlns:s=\"http://schemas.xmlsoap.org/soap/envelope/\"><s:Body><s:Fault><faultcode>s:Server</faultcode>"
        "<faultstring>Closed</faultstring></s:Fault></s:Body></s:Envelope>";
    EXPECT_THROW(service.Call("Branch_Add", {}), ESoapFault);
    answer = "<html><body>moved</body>";
    EXPECT_THROW(service.Call("Branch_Add", {}), EHttp);
    answer = "<Envelope><Body><a><b>" + QByteArray("<i>").repeated(100'000) + '7' +
             QByteArray("</i>").repeated(100'000) + "</b></a></Body></Envelope>";
    EXPECT_EQ(service.Call("Branch_Add", {}).value("b"), "7");
}

TEST(Http, ABrowserGetsAFormOnceAndByItsAddressAlone)
{
    QUrl shown;
    OpenUrlHook = [&](const QUrl &url) {
        shown = url;
        return true;
    };
    PostInBrowser(QUrl("https://board.example/job.aspx?a=1&b=2"), {{"title", "R&D \"lead\""}});
    OpenUrlHook = {};
    const auto get = [](QUrl url) { return HttpSend({.Url = url.toString()}); };
    QUrl other = shown;
    other.setPath("/guess");
    EXPECT_EQ(get(other).Status, 404);
    const HttpResponse form = get(shown);
    EXPECT_EQ(form.Status, 200);
    EXPECT_TRUE(form.Body.contains("action=\"https://board.example/job.aspx?a=1&amp;b=2\""));
    EXPECT_TRUE(form.Body.contains("name=\"title\" value=\"R&amp;D &quot;lead&quot;\""));
    EXPECT_THROW(get(shown), EHttp); // gone
}

TEST(Documents, ThatStrangersSendOpenUnlessTheyArePrograms)
{
    const QTemporaryDir folder;
    QUrl shown;
    OpenUrlHook = [&](const QUrl &url) {
        shown = url;
        return true;
    };
    for (const char *name : {"resume.pdf", "resume.pdf.Exe", "resume.lnk"}) {
        QFile file(folder.filePath(name));
        ASSERT_TRUE(file.open(QFile::WriteOnly));
    }
    EXPECT_TRUE(OpenDocument(folder.filePath("resume.pdf")));
    EXPECT_FALSE(OpenDocument(folder.filePath("gone.pdf")));
    for (const char *name : {"resume.pdf.Exe", "resume.lnk"})
        EXPECT_THROW((void)OpenDocument(folder.filePath(name)), Exception);
    EXPECT_EQ(shown, QUrl::fromLocalFile(folder.filePath("resume.pdf")));
    OpenUrlHook = {};
}
