/**
 * Builds one-page documents as text, with a box for each label. The position decides id and place:
 * the first is box-0 at x 40, the second box-1 at 240. Labels go in unescaped, so they must be
 * free of XML's special characters.
 */
const box = (id: string, label: string, x: number): string =>
  `<qzCell id="${id}" value="${label}" style="rounded=0;html=1;" vertex="1" parent="1">` +
  `<qzGeometry x="${x}" y="100" width="120" height="60" as="geometry"/></qzCell>`;

/** A document with a row of boxes. */
export const documentOf = (...labels: string[]): string =>
  '<qzfile><diagram id="first" name="Plan"><qzGraphModel><root><qzCell id="0"/><qzCell id="1" parent="0"/>' +
  labels.map((label, index) => box(`box-${index}`, label, 40 + index * 200)).join('') +
  '</root></qzGraphModel></diagram></qzfile>';
