#pragma once
#include <QString>

class Pages;

// What a person would find wrong with printed pages, one fault a line: texts that overlap, are cut off or leave the
// paper. Empty when all is well.
QString PageFaults(const Pages &pages);
