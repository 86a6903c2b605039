#pragma once

#include <QLineEdit>
#include <vector>

// An entry mask: "!\(999\) 999-9999;0; ". "0" is a digit, "9" a digit or nothing, "L" a letter, "l" a letter or
// nothing, ">" makes what follows upper case, "\" a literal of the next character, anything else stands as it is.
// Behind the mask: 1 when the value keeps the literals, and the character that shows an empty place. With "!" missing
// characters are the leading ones: 5551234 is a telephone number without area code.
class EditMask
{
public:
    EditMask() = default;
    explicit EditMask(const QString &mask);

    bool IsEmpty() const { return FPlaces.empty(); }
    QString ForLineEdit() const { return FLineEditMask; } // the same mask in Qt's own letters
    QString Format(const QString &value) const;           // the value with all literals and blanks
    QString Value(const QString &shown) const;            // without them, unless the mask keeps them
    QString Blank() const { return Format({}); }
    bool IsLiteral(int place) const;
    int NextLiteral(int from) const; // the next place with one; -1 when there is none
    // "5/" is the fifth month: of the two digits before a place of a date or time the first may be left out.
    QString WithLeadingZero(const QString &shown, int place) const;

private:
    struct Place {
        QChar Literal; // null: a place for typing
    };
    std::vector<Place> FPlaces;
    QString FLineEditMask;
    QChar FBlank = ' ';
    bool FKeepsLiterals = false, FFillsFromRight = false;
};

inline constexpr char PhoneMask[] = R"(!\(999\) 999-9999;0; )";

// A text box with an entry mask. Typing any separator ("/", "-", a blank) goes on to what follows the next literal.
// What is typed after the box was entered, or after its text was set, replaces the text. A telephone number is written
// in many ways: it is typed freely, and read when the box is left.
class TMaskedBox : public QLineEdit
{
public:
    explicit TMaskedBox(QWidget *parent = nullptr);
    void SetEditMask(const QString &mask);
    QString Text() const;
    void SetText(const QString &value);
    QString EditText() const { return displayText(); } // as shown, with literals and blanks
    bool IsBlank() const { return FMask.IsEmpty() ? text().trimmed().isEmpty() : displayText() == FMask.Blank(); }
    void Complete();      // gives the last part its leading zero
    bool IsWhole() const; // nothing, or all that the mask asks for
    const EditMask &Mask() const { return FMask; }

protected:
    void keyPressEvent(QKeyEvent *event) override;
    void focusInEvent(QFocusEvent *event) override;
    void mouseReleaseEvent(QMouseEvent *event) override;

private:
    void BeginAnew();
    EditMask FMask;
    bool FEnteredByMouse = false, FBegun = false; // FBegun: typed in since it was entered
    bool FIsPhone = false;
};
