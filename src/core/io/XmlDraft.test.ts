/*
 * Encodes the same model twice, once with XmlDraft and once with a document of the browser, and
 * expects equal text. The write function uses only what both offer, so any difference comes from
 * the draft.
 */
import { expect, test } from 'vitest';
import { qzCell } from '../model/qzCell';
import { qzGeometry } from '../model/qzGeometry';
import { qzGraphModel } from '../model/qzGraphModel';
import { qzPoint } from '../util/qzPoint';
import { qzUtils } from '../util/qzUtils';
import { qzCodec } from './qzCodec';
import { XmlDraft } from './XmlDraft';

test('a draft of a diagram has the text of the elements that the browser makes', () => {
  const write = (document: Pick<XmlDraft, 'createElement' | 'createTextNode'>): Element => {
    const value = document.createElement('UserObject');
    for (const [name, text] of [
      ['label', '<b>"A" & \'B\'</b>\n\r\tЯ\u00a0\u{1f600}\u2028'],
      ['id', 'x'],
      ['tags', ''],
      ['link', '1'],
      ['link', '2'],
    ]) {
      // The second link replaces the first, which shows that the attribute isn't written twice.
      value.setAttribute(name, text);
    }
    value.appendChild(document.createTextNode('1 < 2 & "3"\n'));
    const geometry = new qzGeometry(1.5, 2, 30, 40);
    geometry.points = [new qzPoint(1, 2)];
    const model = new qzGraphModel();
    model.beginUpdate();
    const stored = qzUtils.parseXml(
      '<object label="a &lt;b&gt;"><data x="ü&amp;">1 &lt; 2</data></object>',
    ).documentElement;
    // Covers an element made by the same document, one parsed by another, a control character that
    // XML forbids, a text longer than one piece of 65,536 characters, and no value.
    for (const content of [value, stored, 'text\u0001', 'x'.repeat(100_000), null]) {
      const cell = new qzCell(content, geometry, 'shape=x;');
      cell.vertex = true;
      model.add(model.getRoot()!.getChildAt(0), cell);
    }
    const element = new qzCodec(document as Document).encode(model)!;
    element.setAttribute('page', '1');
    return element;
  };
  const draft = new XmlDraft();
  expect([...draft.getTexts(write(draft))].join('')).toBe(qzUtils.getXml(write(qzUtils.createXmlDocument())));
});
