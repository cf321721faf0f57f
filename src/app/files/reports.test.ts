/*
 * Checks that reports of errors carry enough to find a fault but none of the user's text. A known
 * label is planted in a document, in a patch and in the address, and the tests look for it in what
 * the two reporting functions of EditorUi receive or send. Most tests replace these functions by
 * mocks; the one about addresses restores them and stubs the browser's own ways out instead.
 */
import { afterEach, beforeEach, expect, it, type MockInstance, vi } from 'vitest';
import { EditorUi } from '../../editor/ui/EditorUi';
import { withoutQuotes } from '../../editor/ui/EditorUi/reportedTexts';
import { openWindow } from '../../editor/ui/openWindow.testing';
import { CorvaneFile } from './index';

const secret = 'Confidential';
const text =
  '<qzfile version="7" agent="A"><diagram id="p" name="p"><qzGraphModel><root><qzCell id="0"/><qzCell id="1" parent="0"/>' +
  `<qzCell id="2" value="${secret}" vertex="1" parent="1"/></root></qzGraphModel></diagram></qzfile>`;

/**
 * The title has two dots to show that just the last ending, ".svg", is reported. The latest
 * version is built from the same text, which is where the 7 in "latestVersion_7" comes from.
 */
class ReportedFile extends CorvaneFile {
  getTitle = () => 'plan.final.svg';
  getId = () => '';
  getLatestVersion = (success: (file: CorvaneFile) => void) => success(new ReportedFile(this.ui, text));
}

let logError: MockInstance<typeof EditorUi.logError>;
let sendReport: MockInstance<typeof EditorUi.sendReport>;
let file: ReportedFile;
beforeEach(() => {
  logError = vi.spyOn(EditorUi, 'logError').mockImplementation(() => {});
  sendReport = vi.spyOn(EditorUi, 'sendReport').mockImplementation(() => {});
  const { ui } = openWindow();
  file = new ReportedFile(ui, text);
  ui.setCurrentFile(file);
  file.open();
});
// The switch is static and would otherwise stay on for the tests that follow.
afterEach(() => {
  EditorUi.enableLogging = false;
  file.destroy();
});

it('reports of errors hold no text of the user', () => {
  file.sendErrorReport('Broken', 'details', new Error('cause'));
  const [report] = sendReport.mock.lastCall!;
  // The cell's id has to be there although its label is gone: the structure is reported without
  // the text.
  expect(report).toMatch(/^Broken .*Size\/Type=\d+ \(\.svg\).*details.*Error: cause.*Data:.*qzCell id="2"/s);
  expect(report).not.toContain(secret);
});

it('tells what could not be merged only when reports are switched on, and in short patches only', () => {
  // A patch that updates the label of cell 2 on page p.
  const patch = (label: string) => [{ u: { p: { cells: { u: { '2': { value: label } } } } } }];
  file.reportChecksumError(patch(secret), 'mergeFile', 1, 2, '3');
  expect(logError).not.toHaveBeenCalled();

  EditorUi.enableLogging = true;
  file.reportChecksumError(patch(secret), 'mergeFile', 1, 2, '3');
  expect(logError.mock.lastCall).toMatchObject([
    'Checksum report in mergeFile',
    null,
    expect.stringMatching(/^null\.\(-?\d+\)$/),
    expect.stringMatching(/^user_unknown-nosync-bytes_\d+-patches_1-json_.*-expected_1-current_2.*-latestVersion_7/),
  ]);
  // With a label of 1000 characters the patch is too long to be reported: the JSON is left out,
  // and the message says "error" instead of "report".
  file.reportChecksumError(patch('x'.repeat(1000)), 'mergeFile', 1, 2, '3');
  expect(logError.mock.lastCall![0]).toBe('Checksum error in mergeFile');
  expect(logError.mock.lastCall![3]).not.toContain('-json_');
});

it('the diagram that a link holds in its address stays there', () => {
  // The real functions have to run here, since the address is to be removed inside them. What they
  // send ends at the stubs for fetch and for the source of images.
  for (const report of [logError, sendReport]) report.mockRestore();
  const send = vi.spyOn(window, 'fetch').mockResolvedValue(new Response());
  const picture = vi.spyOn(HTMLImageElement.prototype, 'src', 'set').mockImplementation(() => {});
  // Replacing the state changes the address without loading the page or firing a hashchange event.
  history.replaceState(null, '', `#R(${secret})`);
  EditorUi.enableLogging = true;
  EditorUi.sendReport(`at ${location.href}:1:2`);
  EditorUi.logError(`Failed in ${location.href}`, null, null, null, null, null, true);
  history.replaceState(null, '', location.pathname + location.search);
  // One text is the body of the request, the other the address of the picture. Both are decoded,
  // so that escaping can't hide the label.
  const reports = [String(send.mock.lastCall![1]!.body), ...picture.mock.lastCall!].map(decodeURIComponent);
  for (const report of reports) expect(report).not.toContain(secret);
  expect(reports).toHaveLength(2);
  vi.restoreAllMocks();
});

// In the first message the quoted JSON has quotes of its own, so the replacement has to reach
// beyond the next quote. In the last one 'style' is a name from the code, which stays.
it.each([
  [`Unexpected token 'З', "{"a": "${secret}... is not valid JSON`, `Unexpected token '…', "…" is not valid JSON`],
  [`The tag name provided ('${secret} 5') is not a valid name.`, "The tag name provided ('…') is not a valid name."],
  ["Cannot read properties of null (reading 'style')", "Cannot read properties of null (reading 'style')"],
])('of what engines quote in errors, only names are reported: %s', (message, reported) => {
  expect(withoutQuotes(message)).toBe(reported);
});
