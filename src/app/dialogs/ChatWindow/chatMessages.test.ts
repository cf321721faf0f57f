/*
 * Splits sample answers into text, diagram and text: code fences vanish, and an end tag ahead of
 * the start tag counts as no diagram.
 */
import { expect, test } from 'vitest';
import { extractDiagramData } from './chatMessages';

test.each([
  ['<qzGraphModel dx="1"><root/></qzGraphModel>', ['', '<qzGraphModel dx="1"><root/></qzGraphModel>', '']],
  [
    'Here:\n```xml\n<qzGraphModel><root/></qzGraphModel>\n```\nDone.',
    ['Here:', '<qzGraphModel><root/></qzGraphModel>', 'Done.'],
  ],
  ['</qzGraphModel> before <qzGraphModel>', null],
  ['No diagram', null],
])('finds the diagram in %j', (answer, parts) => {
  expect(extractDiagramData(answer)).toEqual(parts);
});
