#pragma once

#include "platform/forms/Component.h"

#include <QPointer>
#include <vector>

class QLabel;

// What stands in a label column: a box with its caption at the left.
class HasCaptionColumn
{
public:
    virtual ~HasCaptionColumn() = default;
    virtual QWidget *Around() const = 0; // where it stands
    virtual bool LabelOnLeft() const = 0;
    virtual int CaptionWidth() const = 0;        // what the caption and the gap behind it need
    virtual void SetCaptionWidth(int width) = 0; // by the label column; -1: its own
    virtual void LeaveColumn() = 0;              // it ends
};

// A label column of a screen: the captions of its fields share one width, so that their boxes start on one line,
// whatever the captions are and however large the font is. Page.h makes one for each column of fields.
class TJexDef : public QObject, public HasLoaded
{
public:
    explicit TJexDef(QObject *parent = nullptr) : QObject(parent) {}
    ~TJexDef() override;

    void Add(HasCaptionColumn *field) { FFields.push_back(field); }
    void Remove(HasCaptionColumn *field) { std::erase(FFields, field); }
    void AddLabel(QLabel *label); // what it shows belongs to the box above it, and starts below that
    void Refresh();               // once the form is built
    void Loaded() override { Align(); }

private:
    void Align();
    std::vector<HasCaptionColumn *> FFields;
    std::vector<QPointer<QLabel>> FLabels;
};
