#pragma once

#include "backoffice/timecards/TimecardLines.h"
#include "platform/forms/StringGrid.h"

// The lines of a timecard with their totals below. Enter takes what was typed and goes down, from the last line to the
// next column; the cursor skips what can't be entered.
class TTimecardGrid : public QWidget
{
public:
    explicit TTimecardGrid(QWidget *parent = nullptr);

    enum class Kind { Regular, Vendor, Career };
    void ShowLines(TTimecardLines &lines, Kind kind);
    void Refresh(); // amounts, after a change that was made elsewhere
    void GoTo(const TTimecardLines::Place &place);
    void EnterGrid();   // the first cell that can be entered, with the focus
    bool FinishEntry(); // false: what was typed last is no number; the clerk was told
    const TTimecardLine *CurrentLine() const;

    std::function<void()> OnChanged; // an entry was taken, or the cursor went to another line
    std::function<void(TTimecardLine &line, const QPoint &place)> OnMenu;

    TStringGrid *DisplayGrid;

protected:
    void paintEvent(QPaintEvent *event) override; // the totals
    void resizeEvent(QResizeEvent *event) override;

private:
    void KeyDown(int &key, Qt::KeyboardModifiers shift);
    void Take(int column, int row, QString &text);
    TTimecardLines::Place Current() const;

    TTimecardLines *FLines = nullptr;
    TTimecardLines::Sums FSums;
    Kind FKind = Kind::Regular;
    bool FRefused = false; // the last entry; the cursor stays there
};
