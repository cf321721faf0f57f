// Stands in for the header of ICU, whose data would be many times as large as the reader.
#pragma once
#include "utypes.h"

struct UConverter;
extern "C" {
UConverter *ucnv_open(const char *name, UErrorCode *status);
void ucnv_close(UConverter *converter);
UChar32 ucnv_getNextUChar(UConverter *converter, const char **source, const char *limit, UErrorCode *status);
}
