#include "screens/dialogs/WebBrowser.h"

#include "platform/forms/CodePage.h"
#include "platform/forms/ForeignPage.h"
#include "platform/forms/SmoothMenu.h"
#include "platform/net/Http.h"
#include "platform/system/OpenUrl.h"
#include "screens/bases/BaseScrollForm.h"
#include "screens/register/WindowQueue.h"

#include <QApplication>
#include <QFileInfo>
#include <QPointer>
#include <QTextBrowser>
#include <QThreadPool>
#include <QVBoxLayout>
#include <map>

namespace
{
bool IsWebPage(const QUrl &address)
{
    return address.scheme() == "https" || address.scheme() == "http";
}

// Pages as text and pictures: nothing in them runs. They are fetched when they are first seen, beside the windows:
// nobody waits for a server that doesn't answer.
class PageView : public QTextBrowser
{
public:
    using QTextBrowser::QTextBrowser;

    void Open(const QUrl &address)
    {
        FWanted = address;
        if (isVisible())
            setSource(std::exchange(FWanted, {}));
    }
    const QUrl Address() const { return FWanted.isEmpty() ? source() : FWanted; }

protected:
    void showEvent(QShowEvent *event) override
    {
        QTextBrowser::showEvent(event);
        if (!FWanted.isEmpty())
            setSource(std::exchange(FWanted, {}));
    }

    QVariant loadResource(int type, const QUrl &name) override
    {
        const QUrl address = source().resolved(name);
        if (!IsWebPage(address)) // a page from outside shows nothing of this computer
            return IsWebPage(source()) && address.isLocalFile() ? QVariant() : QTextBrowser::loadResource(type, name);
        const bool isPage = type == QTextDocument::HtmlResource;
        if (const auto fetched = FFetched.find(address); fetched != FFetched.end())
            return isPage ? std::exchange(fetched->second, {}) : fetched->second; // a page is read anew each time
        Fetch(type, address);
        return isPage ? QVariant("<p>Loading the page ...</p>") : QVariant();
    }

    void doSetSource(const QUrl &name, QTextDocument::ResourceType type) override
    {
        if (name.isRelative() || IsWebPage(name) || name.isLocalFile())
            QTextBrowser::doSetSource(name, type);
        else
            ShowUrl(name); // an e-mail address, a telephone number
    }

private:
    void Fetch(int type, const QUrl &address)
    {
        FFetched[address]; // once
        QThreadPool::globalInstance()->start([view = QPointer(this), type, address] {
            QVariant result;
            QString problem;
            QUrl place = address;
            try {
                const HttpResponse answer = HttpSend({.Url = address.toString(QUrl::FullyEncoded),
                                                      .TimeoutSeconds = 20,
                                                      .AllowPlain = true,
                                                      .IsBrowsing = true});
                place = QUrl(answer.Url);
                if (answer.Ok())
                    result = type == QTextDocument::HtmlResource ? QVariant(ForeignPage(DecodeCodePage(answer.Body, 0)))
                                                                 : QVariant(answer.Body);
                else
                    problem = QString("The server answered: %1").arg(answer.Status);
            } catch (const EHttp &error) {
                problem = error.Message();
            }
            QMetaObject::invokeMethod(qApp, [=] {
                if (!view)
                    return;
                if (type == QTextDocument::HtmlResource && problem.isEmpty() && place != address)
                    view->MoveOn(address, place, result);
                else
                    view->Show(type, address, result, problem);
            });
        });
    }

    // The page's own links count from where it was found. Whoever goes back from there wants the one before.
    void MoveOn(const QUrl &address, const QUrl &place, const QVariant &result)
    {
        FFetched.erase(address);
        if (source() != address)
            return;
        if (historyUrl(1) == place && isBackwardAvailable())
            return backward();
        FFetched[place] = result;
        setSource(place);
        FFetched.erase(place);
    }

    void Show(int type, const QUrl &address, const QVariant &result, const QString &problem)
    {
        if (type == QTextDocument::HtmlResource) {
            FFetched[address] = problem.isEmpty() ? result
                                                  : "<p><b>This page can't be shown here.</b></p><p>" +
                                                        problem.toHtmlEscaped() + "</p>";
            if (source() == address)
                reload();
            FFetched.erase(address);
        } else if (problem.isEmpty()) {
            FFetched[address] = result;
            document()->addResource(type, address, result);
            document()->markContentsDirty(0, document()->characterCount());
        }
    }

    QUrl FWanted; // as soon as it is seen
    std::map<QUrl, QVariant> FFetched;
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
        mnuMain->Add("Open in Browser", 3, [this] {
            const QUrl page = WebBrowser1->Address();
            page.isLocalFile() ? ShowDocument(page.toLocalFile()) : ShowUrl(page);
        });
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
        WebBrowser1->Open(QFileInfo::exists(address) ? QUrl::fromLocalFile(address) : QUrl::fromUserInput(address));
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
