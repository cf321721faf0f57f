// Reads drawings from before they were packages and draws each page as an SVG text.
#include <algorithm>
#include <cstdio>
#include <cstring>
#include <emscripten.h>
#include <librevenge-generators/librevenge-generators.h>
#include <librevenge-stream/librevenge-stream.h>
#include <librevenge/librevenge.h>
#include <libvisio/libvisio.h>
#include <stdexcept>
#include <string>
#include <vector>

using Properties = librevenge::RVNGPropertyList;

namespace {

/** Units of the pages for an inch; the library's generator counts 72. */
const double unitsPerInch = 100;

template <class... Values> std::string print(const char *format, Values... values) {
  char text[400];
  snprintf(text, sizeof text, format, values...);
  return text;
}

double readLength(const Properties &properties, const char *key) {
  return properties[key] ? unitsPerInch * properties[key]->getDouble() : 0;
}

std::string readText(const Properties &properties, const char *key) {
  return properties[key] ? librevenge::RVNGString::escapeXML(properties[key]->getStr()).cstr() : "";
}

/** The same properties with lengths in the units of the pages. */
Properties scale(const Properties &properties) {
  Properties result;
  Properties::Iter entry(properties);
  for (entry.rewind(); entry.next();) {
    if (const librevenge::RVNGPropertyListVector *children = entry.child()) {
      librevenge::RVNGPropertyListVector scaled;
      for (unsigned long index = 0; index < children->count(); ++index) scaled.append(scale((*children)[index]));
      result.insert(entry.key(), scaled);
    } else if (entry()->getUnit() == librevenge::RVNG_INCH || entry()->getUnit() == librevenge::RVNG_POINT) {
      result.insert(entry.key(), entry()->getDouble() * unitsPerInch / 72, entry()->getUnit());
    } else {
      result.insert(entry.key(), entry()->clone());
    }
  }
  return result;
}

/**
 * The library's generator leaves out the names of pages, the boxes of texts, paragraphs and line breaks. This one keeps
 * start tags that have them, and puts these into the finished pages.
 */
class Pages : public librevenge::RVNGSVGDrawingGenerator {
  using Base = librevenge::RVNGSVGDrawingGenerator;

  struct Tags {
    std::string page;
    std::vector<std::string> texts, paragraphs;
  };
  librevenge::RVNGStringVector &output;
  std::vector<Tags> tags;
  Properties paragraph, span;
  bool isParagraphEmpty = true;
  double fontSize = 0;

  static void putTags(std::string &page, const char *start, const std::vector<std::string> &tags) {
    size_t position = 0;
    for (const std::string &tag : tags) {
      position = page.find(start, position);
      if (position == std::string::npos) return;
      page.replace(position, page.find('>', position) + 1 - position, tag);
      position += tag.size();
    }
  }

  /** The generator goes on in a new line behind each tag, which would be blanks in texts. */
  static void removeBreaks(std::string &page) {
    for (size_t position = 0; (position = page.find(">\n", position)) != std::string::npos;) page.erase(position + 1, 1);
  }

public:
  explicit Pages(librevenge::RVNGStringVector &pages) : Base(pages, ""), output(pages) {}

  void setStyle(const Properties &properties) override { Base::setStyle(scale(properties)); }
  void drawPath(const Properties &properties) override { Base::drawPath(scale(properties)); }
  void drawGraphicObject(const Properties &properties) override { Base::drawGraphicObject(scale(properties)); }
  void drawRectangle(const Properties &properties) override { Base::drawRectangle(scale(properties)); }
  void drawEllipse(const Properties &properties) override { Base::drawEllipse(scale(properties)); }
  void drawPolygon(const Properties &properties) override { Base::drawPolygon(scale(properties)); }
  void drawPolyline(const Properties &properties) override { Base::drawPolyline(scale(properties)); }

  void startPage(const Properties &properties) override {
    tags.push_back({print("<svg xmlns=\"http://www.w3.org/2000/svg\" xmlns:xlink=\"http://www.w3.org/1999/xlink\" "
                          "width=\"%.0f\" height=\"%.0f\"",
                          readLength(properties, "svg:width"), readLength(properties, "svg:height")) +
                      " page-name=\"" + readText(properties, "draw:name") + "\">",
                    {},
                    {}});
    Base::startPage(properties);
  }

  /** Texts hang from their "y" less their height, and turn about their centre. */
  void startTextObject(const Properties &properties) override {
    const double height = readLength(properties, "svg:height");
    std::string tag = print("<text x=\"%.2f\" y=\"%.2f\" width=\"%.2f\" height=\"%.2f\"", readLength(properties, "svg:x"),
                            readLength(properties, "svg:y") + height, readLength(properties, "svg:width"), height);
    const double angle = properties["librevenge:rotate"] ? properties["librevenge:rotate"]->getDouble() : 0;
    if (angle) tag += print(" transform=\"rotate(%.2f)\"", angle > 180 ? angle - 360 : angle);
    tag += print(" style=\"width:%.2fpx;float:left", readLength(properties, "svg:width"));
    const std::string align = readText(properties, "draw:textarea-vertical-align");
    tags.back().texts.push_back(tag + (align.empty() ? "\">" : ";vertical-align:" + align + "\">"));
    Base::startTextObject(properties);
  }

  /**
   * Paragraphs take over the width of the text and that they float, and have the largest font in them: so they stand
   * below each other, each as high as its own letters.
   */
  void openParagraph(const Properties &properties) override {
    paragraph = properties;
    isParagraphEmpty = true;
    fontSize = 0;
    Base::openSpan(Properties());
  }
  void closeParagraph() override {
    const std::string align = readText(paragraph, "fo:text-align");
    const char *anchor = align == "center" ? "middle" : align == "right" || align == "end" ? "end" : "start";
    tags.back().paragraphs.push_back(print("<tspan text-anchor=\"%s\" font-size=\"%.2f\">", anchor, fontSize));
    Base::closeSpan();
  }
  void openListElement(const Properties &properties) override { openParagraph(properties); }
  void closeListElement() override { closeParagraph(); }

  void openSpan(const Properties &properties) override {
    span = properties;
    Properties scaled = scale(properties);
    // The generator leaves out where letters stand, but passes this property on.
    if (properties["style:text-position"]) scaled.insert("fo:text-transform", properties["style:text-position"]->getStr());
    if (scaled["fo:font-size"]) fontSize = std::max(fontSize, scaled["fo:font-size"]->getDouble());
    Base::openSpan(scaled);
  }
  void insertText(const librevenge::RVNGString &text) override {
    if (!text.empty()) isParagraphEmpty = false;
    Base::insertText(text);
  }
  /** A character without a width keeps blank lines as high as the others. */
  void closeSpan() override {
    if (isParagraphEmpty) insertText("\u200b");
    Base::closeSpan();
  }
  void insertLineBreak() override {
    closeSpan();
    closeParagraph();
    openParagraph(paragraph);
    openSpan(span);
  }

  /** The pages that have been drawn, each followed by a blank line. */
  std::string finish() const {
    std::string all;
    for (unsigned long index = 0; index < output.size(); ++index) {
      std::string page = output[index].cstr();
      putTags(page, "<svg ", {tags[index].page});
      putTags(page, "<text ", tags[index].texts);
      putTags(page, "<tspan >", tags[index].paragraphs);
      removeBreaks(page);
      for (size_t position = 0; (position = page.find(" text-transform=", position)) != std::string::npos;)
        page.replace(position, 15, " baseline-shift");
      all += page + "\n\n";
    }
    return all;
  }
};

std::string convertVSDBytesToSVGString(const unsigned char *bytes, unsigned count) {
  librevenge::RVNGStringStream input(bytes, count);
  librevenge::RVNGStringVector output;
  Pages pages(output);
  if (!libvisio::VisioDocument::isSupported(&input) || !libvisio::VisioDocument::parse(&input, &pages))
    throw std::runtime_error("Failed to parse VSD data.");
  return pages.finish();
}

} // namespace

/** What the thread calls. The text is empty for what is no drawing. */
extern "C" EMSCRIPTEN_KEEPALIVE char *convertVSDToSVG_JS(const unsigned char *bytes, unsigned count) {
  try {
    return strdup(convertVSDBytesToSVGString(bytes, count).c_str());
  } catch (const std::exception &) {
    return strdup("");
  }
}
