#pragma once

#include "foundation/values/Currency.h"

#include <QString>
#include <optional>

// What every login reads from the agency's configuration, for all areas. More of its kind stands in Globals.h and with
// the fields that use it.

inline QString gKorvelName = QStringLiteral("Korvel"); // as the agency's database calls the program
inline QString gKorvelMessage = QStringLiteral("Korvel Message");

// Bill rates: the factors from the regular rate; 0: none is configured.
inline Currency GLOBAL_RateBasisOT, GLOBAL_RateBasisDT;

inline bool UsingPEO = false;
inline std::optional<bool> UsingTaxEngine; // see UsingSTEEngine
inline bool UsingFIT2020 = false;          // withholding by the forms from 2020 on
inline bool ShowLibraryOrdersOnly = false;
inline bool CustomTamsin = false;
inline bool HideDOTs = false;
inline bool IncludeSoftBooked = false;
inline QString MapQuestURL;

inline QString ProofingTemplateForDetails = QStringLiteral("PROOF.RPT");
inline QString ProofingTemplateForErrors = QStringLiteral("AID002.RPT");
inline QString ProofingTemplateForDeductions = QStringLiteral("PROOFD.RPT");

// Switches of the command line without a place of their own.
inline bool EncryptedPasswords = false; // the database keeps digests of passwords
inline bool NewVersion = false;
inline bool MakeBuildMin = false;
inline bool NoProofPrint = false;
inline bool ForceNoUpdates = false, ForceNoCitrixUpdates = false, ForceDevUpdates = false;
