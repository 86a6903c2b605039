#pragma once

#include <QColor>
#include <QString>
#include <functional>
#include <map>
#include <optional>
#include <set>
#include <vector>

class QWidget;
class TForm;
class TJexDatabase;

// What a user has made of one caption.
struct TCustomLabel {
    QString Caption; // "*Color Only*" leaves a display label its text
    QColor Colour = Qt::black;
    bool Visible = true;
    bool ReadOnly = false;
    bool Required = false;
    QString ScreenName = {}, FieldName = {}; // set by the list

    static constexpr char ColourOnly[] = "*Color Only*";
    bool IsColourOnly() const { return Caption.compare(QLatin1String(ColourOnly), Qt::CaseInsensitive) == 0; }
};

// A caption that users may rename, colour and hide: of a field or a group, or a label by itself.
class CustomCaption
{
public:
    virtual ~CustomCaption() = default;
    virtual void ChangeColor() = 0;    // red while captions are being customised
    virtual void RefreshCaption() = 0; // as it is shown now
    virtual void ResetCustomisation() = 0;

protected:
    void SetHidden(QWidget *control, bool hidden); // by a customisation: without one the screen decides

private:
    bool FHidden = false;
};

// "Pay & Bill" as it is drawn: an ampersand before a letter marks the letter, others stand for themselves.
QString ShownCaption(const QString &caption);

// Opens the "Customize Label" dialog of a caption. What the user chooses shows at once and enters the list.
extern std::function<void(CustomCaption &)> CustomizeCaption;

// The customised captions of one label group: of all screens, kept in table JexScreenLabels and mirrored in a local
// file that is read at login. Every caption looks itself up here when it is set, so the list is filled before screens
// are built.
class TJexCustomLabelList
{
public:
    static constexpr int ScreenLength = 50, FieldLength = 50, CaptionLength = 60;
    static constexpr char DefaultFileName[] = "labels.stf";

    QString GroupName() const { return FGroupName; } // empty: the default group
    void SetGroupName(const QString &name);
    bool KeepsGroup = false; // for testing: whoever logs in next has this one too
    QString ShownGroupName() const { return FGroupName.isEmpty() ? QStringLiteral("DEFAULT") : FGroupName; }

    // The customisation of a field; those of a screen serve its second and later copies ("frmX_2") too.
    const TCustomLabel *InstanceLabel(const QString &screen, const QString &field) const;
    void AddLabel(const QString &screen, const QString &field, TCustomLabel label);
    bool DeleteLabel(const QString &screen, const QString &field);
    void Clear() { FLabels.clear(); }
    int Count() const { return int(FLabels.size()); }
    std::vector<const TCustomLabel *> Labels() const; // by screen and field

    // Customising is switched on and off here; the main window then has every open screen repaint its captions.
    bool Assigning() const { return FAssigning; }
    void ChangeLabels(bool assigning);
    bool LabelsChanged() const { return FLabelsChanged; }

    QString FileName;                                 // empty: labels.stf in the user's folder for this database
    void ReadJexScreenLabels(TJexDatabase &database); // the table's rows into the file
    void ReadFromFile(TJexDatabase *database);        // the file into the list
    // Writes a changed list back. The program's own list asks first; without a yes its changes are dropped.
    void WriteJexScreenLabels(TJexDatabase &database);

    // The group's password: as a manager has just typed it, or kept by the server as a hash.
    void SetPassword(const QString &password);
    bool PasswordMatches(TJexDatabase &database, const QString &typed) const;

private:
    struct Key {
        QString Screen, Field;
        bool operator<(const Key &other) const;
    };
    static Key KeyOf(const QString &screen, const QString &field);
    QString File(TJexDatabase *database) const;
    void Save(TJexDatabase &database);

    std::map<Key, TCustomLabel> FLabels;
    std::set<Key> FChanged; // only these are written back: a colleague may customize others
    QString FGroupName, FPassword;
    bool FAssigning = false, FLabelsChanged = false, FPasswordIsStored = false;
};

// The customisations of the user's label group.
extern TJexCustomLabelList LabelList;

// Applies the list to the captions of an open screen.
void ChangeColors(TForm *form);
void RefreshCaptions(TForm *form);
void ResetChangedLabels(TForm *form);
