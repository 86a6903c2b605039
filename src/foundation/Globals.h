#pragma once

#include <QString>

// Values that the whole program shares. The login fills in what depends on the agency and the user.

// Which build this is. The database names the one it requires; the server sees it in the connection's name.
inline const QString gKorvelBuild = QStringLiteral("28-SB");
inline const QString gKorvelVersion = QStringLiteral("Korvel 17 Brevane");
inline const QString BUILD_VERSION_MAJOR = QStringLiteral("28"); // in the names of update files

inline QString GLOBAL_RateBasis = QStringLiteral("MARGIN");
inline QString GLOBAL_PayrollType = QStringLiteral("NONE");
inline bool UsingMFEDS = false;
inline bool SeparateEINS = false; // each tax group has its own employer number
inline int TrackHistoryDuration = 0;

inline bool PictureOn = true; // employees show their picture
inline bool BIOFirst = true;  // employees open with their biography
inline bool ContactSynch = true;
inline bool RoleTabs = false;
inline bool CustomLabelEditMode = false; // a click on a caption customises it
inline bool SendAllErrors = false;
inline bool ShowingAdminStandAlone = false;

// The room that every screen may count on.
inline constexpr int MAX_FORM_WIDTH = 990;
inline constexpr int MAX_FORM_HEIGHT = 730;

enum TSplitFormMode { smCheckbook, smVoucher };
enum TEnumCheckAlignment { caCheck, caAlignment, caVerify, caUndefined999, caCheckStub };
enum TEnumPrintDestination { pdWindow, pdPrinter, pdExport };

enum TEnumBatchImportMode { btARtoGL, btPRtoGL, btCMtoGL, btAPtoGL };

enum TEnumPayType { ptUnknown, ptCheck, ptDirectDeposit, ptPaycard, ptElectronicBanking };
inline constexpr const char *PayTypeStrings[] = {"Unknown", "Check", "Direct Deposit", "Paycard", "Electronic Banking"};
