#pragma once

#include "controls/fields/JexPanel.h"

#include <QLabel>
#include <QPalette>
#include <optional>

// A display label that shows the value of a column.
class TJexLabel : public QLabel
{
public:
    explicit TJexLabel(QWidget *parent = nullptr);

    QString GetCaption() const { return text(); }
    void SetCaption(const QString &caption);
    void setLEditText(const QString &text); // as loaded value
    QString GetLEditText() const { return FOrigText; }
    void ClearChange() { setLEditText(GetCaption()); }
    void SetColour(const QColor &colour);

    QString GetJexTable() const { return FTable; }
    void SetJexTable(const QString &table) { FTable = table.trimmed(); }
    QString GetJexTColumn() const { return FColumn; }
    void SetJexTColumn(const QString &column) { FColumn = column.trimmed(); }
    QString LookupTableName() const { return FLookupTableName; }
    void SetLookupTableName(const QString &table) { FLookupTableName = table.trimmed(); }
    TJexIOTable A_JexLookupType = ioNone;
    bool A_JexNull = true, A_JexNumeric = false, A_IncludeInSave = true;

private:
    QString FTable, FColumn, FLookupTableName, FOrigText;
};

// What users may do with a label that stands on a screen by itself: a right click copies its text; while captions are
// customised, it gives the label another text and colour, or hides it. Page.h adds it to every label.
class TLabelCaption : public QObject, public HasLoaded, public CustomCaption
{
public:
    static void AddTo(QLabel &label);

    QLabel &Label() const { return FLabel; }
    QString CurrentLabel() const { return FLabel.text(); }
    QString OriginalLabel() const { return FOriginal; }
    bool KeepsText() const; // it shows a value, or several lines: only its colour can be changed
    QColor Colour() const;
    void ChangeColor() override;
    void RefreshCaption() override;
    void Customise(const TCustomLabel &custom);
    void ResetCustomisation() override;
    void Loaded() override;

protected:
    bool eventFilter(QObject *label, QEvent *event) override;

private:
    explicit TLabelCaption(QLabel &label);
    void ShowMenu(const QPoint &place);

    QLabel &FLabel;
    const QString FOriginal; // the design's text; empty: it is filled later
    QString FCustomText;
    QColor FCustomColour;
    std::optional<QPalette> FDesign; // kept while the label has another colour
};
