#pragma once

#include "controls/fields/JexPanel.h"

#include <QLabel>

// A display label: a fixed text, or the value of a column. A right click copies its text; users may rename and colour
// it.
class TJexLabel : public QLabel, public HasLoaded, public CustomCaption
{
public:
    explicit TJexLabel(QWidget *parent = nullptr);

    QString GetCaption() const { return text(); }
    void SetCaption(const QString &caption);
    void setLEditText(const QString &text); // as loaded value
    QString GetLEditText() const { return FOrigText; }
    void ClearChange() { setLEditText(GetCaption()); }

    QString GetJexTable() const { return FTable; }
    void SetJexTable(const QString &table) { FTable = table.trimmed(); }
    QString GetJexTColumn() const { return FColumn; }
    void SetJexTColumn(const QString &column) { FColumn = column.trimmed(); }
    QString LookupTableName() const { return FLookupTableName; }
    void SetLookupTableName(const QString &table) { FLookupTableName = table.trimmed(); }
    TJexIOTable A_JexLookupType = ioNone;
    bool A_JexNull = true, A_JexNumeric = false, A_IncludeInSave = true;
    bool A_ColorOnly = false; // users may change its colour, not its text
    bool KeepsText() const;   // the same for one that shows a value, or several lines

    QString CurrentLabel() const { return FCurrentLabel; }
    QString OriginalLabel() const { return FOriginalLabel; }
    void SetColour(const QColor &colour); // the design's
    QColor LastColour() const { return FLastColour; }
    void ChangeColor() override;
    void RefreshCaption() override { SetCaption(FCurrentLabel); }
    void Customise(const TCustomLabel &custom);
    void ResetCustomisation() override;
    void Loaded() override;

protected:
    void mousePressEvent(QMouseEvent *event) override;
    void contextMenuEvent(QContextMenuEvent *event) override;

private:
    QString FTable, FColumn, FLookupTableName;
    QString FOrigText, FCurrentLabel, FOriginalLabel;
    QColor FOriginalColour, FLastColour; // invalid: the parent's
    bool FRelabeled = false;
};
