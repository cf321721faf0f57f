#pragma once
#include "utf8.h"
#include <stdint.h>

typedef int32_t UChar32;
typedef int UErrorCode;
#define U_ZERO_ERROR 0
#define U_SUCCESS(code) ((code) <= 0)
#define U_FAILURE(code) ((code) > 0)
