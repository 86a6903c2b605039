#pragma once

#include "foundation/Context.h"

#include <QWidget>
#include <array>
#include <functional>

class QLabel;
class QStackedWidget;
class QToolButton;
class QTreeWidget;
class TJexDatabase;
class TJexGroupBox;

// Shows what a record is linked to: its employee, customer, division, contact, order and assignment. Each has a picture
// at the left; the summary names them all, a click shows one in detail beside its latest history. A double click jumps
// to it.
class TJexLabelContextBrowser : public QWidget
{
public:
    explicit TJexLabelContextBrowser(QWidget *parent = nullptr);

    void SetDatabase(TJexDatabase *database) { FDBConnection = database; }
    void SetKey(int context, const QString &key) { FsContextKeys.at(context) = key; }
    QString GetKey(int context) const { return FsContextKeys.at(context); }
    void Clear();
    // Reads the linked records by the keys that are set. What the screen links by itself keeps its lines.
    void DBPopulate(const QString &linkedEmployee, const QString &linkedContact, const QString &linkedCustomer,
                    const QString &linkedDivision);

    TJexContext ContextSelected() const { return FContextSelected; }
    void SetContextSelected(TJexContext context); // or the nearest before it that has a key
    bool JexTrackContext = true;                  // stays with the kind that the user looked at last
    bool ShowHistory() const { return FShowHistory; }
    void SetShowHistory(bool show);
    std::function<void(TJexContext context, const QString &key)> JexJumpToContext;

protected:
    void paintEvent(QPaintEvent *event) override;

private:
    void MakePictures(class QVBoxLayout &column);
    void SetContextHint(int context, const QString &key);
    void PictureClicked(TJexContext context);
    void Jump(TJexContext context);
    void DrawContextDetails();
    void ShowHistoryOf(TJexContext context);
    bool eventFilter(QObject *picture, QEvent *event) override;

    TJexDatabase *FDBConnection = nullptr;
    std::array<QString, ContextCount> FsContextKeys, FsDetails, FsCaptions;
    std::array<QToolButton *, ContextCount> FimgButtons{};
    std::array<QLabel *, ContextCount> FlbContextTitles{};
    QLabel *FlbTitle, *FlbDetail;
    QStackedWidget *FViews; // the summary; one record
    TJexGroupBox *FHistoryBox;
    QTreeWidget *FlvHistory;
    TJexContext FContextSelected = ctLink, FLastUserContext = ctLink;
    bool FShowHistory = false;
};
