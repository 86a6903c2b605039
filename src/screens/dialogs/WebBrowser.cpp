#include "screens/dialogs/WebBrowser.h"

#include "platform/forms/SmoothMenu.h"
#include "platform/net/Http.h"
#include "platform/system/OpenUrl.h"
#include "screens/bases/BaseScrollForm.h"
#include "screens/register/WindowQueue.h"

#include <QFileInfo>
#include <QTextBrowser>
#include <QVBoxLayout>

namespace
{
bool IsWebPage(const QUrl &address)
{
    return address.scheme() == "https" || address.scheme() == "http";
}

// Pages as text and pictures: nothing in them runs.
class PageView : public QTextBrowser
{
public:
    using QTextBrowser::QTextBrowser;

protected:
    QVariant loadResource(int type, const QUrl &name) override
    {
        const QUrl address = source().resolved(name);
        if (!IsWebPage(address))
            return QTextBrowser::loadResource(type, name);
        try {
            const HttpResponse answer = HttpSend({.Url = address.toString(), .TimeoutSeconds = 20, .AllowPlain = true});
            return answer.Ok() ? QVariant(answer.Body)
                               : NotShown(type, QString("The server answers %1.").arg(answer.Status));
        } catch (const EHttp &error) {
            return NotShown(type, error.Message());
        }
    }

    void doSetSource(const QUrl &name, QTextDocument::ResourceType type) override
    {
        if (name.isRelative() || IsWebPage(name) || name.isLocalFile())
            QTextBrowser::doSetSource(name, type);
        else
            OpenUrl(name); // an e-mail address, a telephone number
    }

private:
    static QVariant NotShown(int type, const QString &why)
    {
        if (type != QTextDocument::HtmlResource)
            return {};
        return "<p><b>This page cannot be shown here.</b></p><p>" + why.toHtmlEscaped() + "</p>";
    }
};

class TfrmWebBrowser : public TBaseScrollForm
{
public:
    TfrmWebBrowser()
    {
        setObjectName("frmWebBrowser");
        PlaceMenu(mnuMain);
        mnuMain->Add("Close", 1, [this] { bExitClick(); });
        mnuMain->Add("Back", 2, [this] { WebBrowser1->backward(); });
        mnuMain->Add("Open in Browser", 3, [this] { OpenUrl(WebBrowser1->source()); });
    }

    void Design() override
    {
        auto *layout = new QVBoxLayout(Content());
        layout->setContentsMargins(0, 0, 0, 0);
        layout->addWidget(WebBrowser1);
        resize(900, 640);
    }

    const QString &URL() const { return FURL; }
    void SetURL(const QString &address)
    {
        FURL = address;
        WebBrowser1->setSource(QFileInfo::exists(address) ? QUrl::fromLocalFile(address)
                                                          : QUrl::fromUserInput(address));
    }

private:
    QString FURL;
    TJexSmoothMenu *mnuMain = Own<TJexSmoothMenu>("mnuMain");
    PageView *WebBrowser1 = Own<PageView>("WebBrowser1");
};
} // namespace

TForm *ShowWebBrowserForm(const QString &caption, const QString &address, bool modal)
{
    const auto prepare = [&](TfrmWebBrowser &screen) {
        screen.SetCaption(caption);
        screen.SetURL(address);
    };
    if (!modal)
        return OpenInQueue<TfrmWebBrowser>(
            [&](const TfrmWebBrowser &open) { return open.URL().compare(address, Qt::CaseInsensitive) == 0; }, prepare);
    OpenModalInQueue<TfrmWebBrowser>(prepare);
    return nullptr;
}
