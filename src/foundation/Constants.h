#pragma once

// Texts that several screens share. One that belongs to a single screen stands there.

inline constexpr char KORVEL[] = "Korvel";                        // the product, in captions and messages
inline constexpr char EXE_VERSION[] = "Brevane";                  // its edition
inline constexpr char KORVEL_BREVANE_KEY[] = "Korvel\\Brevane\\"; // configuration keys of the back office begin so

// Within messages: "Please select " + AN_EMPLOYEE.
inline constexpr char AN_EMPLOYEE[] = "an Employee";
inline constexpr char AN_ORDER[] = "an Order";
inline constexpr char AN_ASSIGNMENT[] = "an Assignment";

// Ends of messages that tell what to do next.
inline constexpr char CONTACT_MESSAGE[] = "Please contact Korvel support.";
inline constexpr char IF_PERSISTS_CONTACT_MESSAGE[] = "If the problem persists, please contact Korvel support.";
inline constexpr char UPDATE_WORKSTATION_PROMPT[] =
    "If you haven't done so recently, please login to Korvel again\n"
    "and check the \"Synchronize Workstation\" box on the login screen.";

// What screens ask and tell when a record goes.
inline constexpr char CONTINUE_WITH_DELETE[] = "Continue with delete?";
inline constexpr char DELETE_SUCCESSFUL[] = "Delete successful";

// Entries that stand in the menus of many screens. Side menus find them by their captions.
inline constexpr char SELECT_ALL_LABEL[] = "Select All";
inline constexpr char UNSELECT_ALL_LABEL[] = "Unselect All";
inline constexpr char EMAIL_ALL_LABEL[] = "Select All for Email";
inline constexpr char UNSELECT_EMAIL_ALL_LABEL[] = "Unselect All for Email";
inline constexpr char EMAIL_ALL_SELECTED[] = "Email All Selected";
inline constexpr char KEEP_LIST_OPEN[] = "&Keep List Open";
inline constexpr char SEND_TO_ZOZUDUDID[] = "Send To ZozuDudid";
inline constexpr char VIEW_HISTORY[] = "View History";
inline constexpr char ADD_QUICK_HISTORY[] = "Add Quick History";

// Masks for FormatNumber and FormatDateTime.
inline constexpr char MONEY_FORMAT[] = "$,0.00;($,0.00)";
inline constexpr char AMOUNT_FORMAT[] = ",0.00;-,0.00";
inline constexpr char RATE_FORMAT[] = ",0.000;-,0.000";
inline constexpr char MMDDYYYY[] = "mm/dd/yyyy";
inline constexpr char MDYYYY[] = "m/d/yyyy";
inline constexpr char YYYYMMDD[] = "yyyy/mm/dd";
inline constexpr char HHNNAMPM[] = "hh:nn AM/PM";

