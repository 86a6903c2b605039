#pragma once
#include "platform/forms/Form.h"
#include "platform/forms/RichEdit.h"
#include <QToolBar>

class QAction;
class QComboBox;

// The window in which a formatted text is edited: a resume, a biography, a template.
//
//     if (EditRichText(*ResumeRTF, "Edit Resume", "Resume of Ann Lee")) ...the text has changed
class TRichEditor : public TForm
{
public:
    TRichEditor();
    void Design() override;
    void FormShow() override;
    void FormClose(TCloseAction &action) override;
    void FormKeyDown(int &key, Qt::KeyboardModifiers shift) override;

    TRichEdit *Editor = Own<TRichEdit>("Editor");
    QString PrintTitle;
    std::function<void(TRichEdit &)> OnSpelling;

private:
    QAction *Tool(const QString &icon, const QString &hint, const QKeySequence &keys, std::function<void()> work);
    QAction *Toggle(const QString &icon, const QString &hint, const QKeySequence &keys, std::function<void(bool)> work);
    void Format(const QTextCharFormat &change);
    void MakeList(bool on, QTextListFormat::Style style);
    void Indent(int step);
    void ChooseColor(bool background);
    void ShowFormat();
    void Open();
    void SaveAs();
    void SetUpPage();
    void InsertPicture();

    QToolBar *FTools = Own<QToolBar>("Tools");
    QComboBox *FFont, *FSize;
    QAction *FSpelling, *FBold, *FItalic, *FUnderline, *FLeft, *FCenter, *FRight, *FJustify, *FBullets, *FNumbers;
};

// Lets the user edit the field's text and puts it back when it was saved. When the text holds what this editor would
// lose, it asks first. True when the text has changed.
bool EditRichText(TRichEdit &field, const QString &caption, const QString &printTitle,
                  std::function<void(TRichEdit &)> spelling = {});
