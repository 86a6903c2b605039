#pragma once

class TJexDatabase;

// Connects to the sample agency, made once for all measurements.
void ConnectToAgency(TJexDatabase &database);
