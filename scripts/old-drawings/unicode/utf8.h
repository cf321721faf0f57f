#pragma once
#include <stdint.h>

#define U8_MAX_LENGTH 4

inline bool isCharacter(uint32_t code) {
  if (code < 0xd800) return true;
  return code > 0xdfff && code <= 0x10ffff && !(code >= 0xfdd0 && (code <= 0xfdef || (code & 0xfffe) == 0xfffe));
}
#define U_IS_UNICODE_CHAR(code) isCharacter(static_cast<uint32_t>(code))

template <class Text, class Index> void appendUtf8(Text text, Index &index, uint32_t code) {
  const int more = code < 0x80 ? 0 : code < 0x800 ? 1 : code < 0x10000 ? 2 : 3;
  const uint8_t starts[] = {0, 0xc0, 0xe0, 0xf0};
  text[index++] = static_cast<uint8_t>(code >> (6 * more) | starts[more]);
  for (int rest = more - 1; rest >= 0; --rest) text[index++] = static_cast<uint8_t>((code >> (6 * rest) & 0x3f) | 0x80);
}
#define U8_APPEND_UNSAFE(text, index, code) appendUtf8(text, index, static_cast<uint32_t>(code))
