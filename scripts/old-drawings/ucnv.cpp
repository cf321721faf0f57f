// The three operations of ICU that the parser uses, by the TextDecoder of the host: it knows the same code pages.
#include "unicode/ucnv.h"
#include <cstring>
#include <emscripten.h>
#include <map>
#include <string>

struct UConverter {
  std::string label;
  bool hasPairs;
};

// Node.js takes western texts for Latin-1, where quotes and dashes are missing, unless it expects more to come.
EM_JS(int, decode, (const char *label, int first, int second), {
  const name = UTF8ToString(label);
  const decoders = (Module.decoders = Module.decoders || {});
  const decoder = (decoders[name] = decoders[name] || new TextDecoder(name));
  const text = decoder.decode(new Uint8Array(second < 0 ? [first] : [first, second]), { stream: true });
  return (text || decoder.decode() || String.fromCharCode(0xfffd)).codePointAt(0);
});

static const std::map<std::string, std::string> eastAsian = {
    {"windows-932", "shift_jis"}, {"windows-936", "gbk"}, {"windows-949", "euc-kr"}, {"windows-950", "big5"}};

static UChar32 readUnit(const unsigned char *bytes) { return bytes[0] | bytes[1] << 8; }

static UChar32 nextOfUtf16(const char **source, const char *limit) {
  const auto *bytes = reinterpret_cast<const unsigned char *>(*source);
  if (limit - *source < 2) {
    *source = limit;
    return 0xfffd;
  }
  const UChar32 high = readUnit(bytes);
  *source += 2;
  if (high < 0xd800 || high >= 0xdc00 || limit - *source < 2) return high;
  const UChar32 low = readUnit(bytes + 2);
  if (low < 0xdc00 || low >= 0xe000) return high;
  *source += 2;
  return 0x10000 + ((high - 0xd800) << 10) + (low - 0xdc00);
}

extern "C" {

UConverter *ucnv_open(const char *name, UErrorCode *status) {
  *status = U_ZERO_ERROR;
  const auto found = eastAsian.find(name);
  return found == eastAsian.end() ? new UConverter{name, false} : new UConverter{found->second, true};
}

void ucnv_close(UConverter *converter) { delete converter; }

UChar32 ucnv_getNextUChar(UConverter *converter, const char **source, const char *limit, UErrorCode *) {
  if (converter->label == "UTF-16LE") return nextOfUtf16(source, limit);
  const auto *bytes = reinterpret_cast<const unsigned char *>(*source);
  if (bytes[0] < 0x80) {
    ++*source;
    return bytes[0];
  }
  const bool isHalfWidth = converter->label == "shift_jis" && bytes[0] >= 0xa1 && bytes[0] <= 0xdf;
  const bool isPair = converter->hasPairs && limit - *source > 1 && !isHalfWidth;
  *source += isPair ? 2 : 1;
  return decode(converter->label.c_str(), bytes[0], isPair ? bytes[1] : -1);
}
}
