/*
 * Runs explainFailure on made-up names, contents and errors, and checks which error comes back.
 * The tables go from damaged files to sound ones without a diagram, then to sound ones with the
 * wrong name, and last to parser errors that give a place.
 */
import { expect, it } from 'vitest';
import { qzResources } from '../../core/util/qzResources';
import { DamagedFileError } from '../../editor/ui/DamagedFileError';
import { createParserError } from '../../editor/ui/Editor/extractModel';
import { explainFailure } from './explainFailure';

const noDiagram = new Error('notADiagramFile');
/**
 * The numeric code makes this count as technical although it is a plain Error; `noDiagram` has
 * none and can come back as it is.
 */
const technical = Object.assign(new Error('invalid distance'), { code: 7 });
const page = '<qzfile><diagram>#</diagram></qzfile>';

// Twenty zeros exceed the run of sixteen that counts as erased. The damaged package begins and
// ends as it should, so only the technical cause of its error gives it away.
it.each([
  ['a text that ends early', 'plan.kestle', '<qzfile><diagram>', noDiagram, 'fileIsCutShort'],
  ['a text with a hole', 'plan.kestle', page.replace('#', '\0'.repeat(20)), noDiagram, 'fileIsErased'],
  ['a page that unpacks to nothing', 'plan.kestle', page, technical, 'fileIsUnreadable'],
  [
    'a picture with a damaged diagram',
    'plan.svg',
    '<svg content="%E0%"></svg>',
    new URIError('malformed'),
    'fileIsUnreadable',
  ],
  ['a picture sent as text', 'plan.png', '\ufffdPNG', noDiagram, 'fileStartIsLost'],
  ['a document that ends early', 'plan.pdf', '%PDF-1.7', noDiagram, 'fileIsCutShort'],
  ['an empty package', 'plan.vsdx', '', noDiagram, 'fileIsEmpty'],
  [
    'a damaged package',
    'plan.vsdx',
    'PK\x03\x04PK\x05\x06',
    new Error('No archive', { cause: technical }),
    'fileIsUnreadable',
  ],
])('says of %s how it is damaged', (_what, name, content, error, text) => {
  const failure = explainFailure(name, content, error);
  expect(failure).toBeInstanceOf(DamagedFileError);
  expect((failure as Error).message).toBe(qzResources.get(text));
});

// The forty zeros that end old.vsdx would count as erased if drawings of another kind were not let
// through first.
it.each([
  ['photo.png', '\x89PNG\r\n\x1a\nIEND'],
  ['notes.xml', '<note/>'],
  ['old.vsdx', `\ufffd\ufffd\x11\u0871\x1a${'\0'.repeat(40)}`],
])('does not take %s, which holds no diagram, for damaged', (name, content) => {
  expect(explainFailure(name, content, noDiagram)).toBe(noDiagram);
});

// Markup counts as misnamed only under a name such as plan.vsdx, whose format is no text.
it.each([
  ['plan.kestle', '\ufffdPNG\r\n\x1a\n', 'png'],
  ['plan.png', '%PDF-1.7 %%EOF', 'pdf'],
  ['plan', '\x89PNG\r\n\x1a\nIEND', 'png'],
  ['plan.vsdx', page, 'kestle'],
])('tells which name %s needs', (name, content, extension) => {
  const failure = explainFailure(name, content, noDiagram);
  expect(failure).not.toBeInstanceOf(DamagedFileError);
  expect((failure as Error).message).toBe(qzResources.get('fileHasWrongName', [extension]));
});

it.each([
  ['notes.txt', 'Milk < bread', false],
  ['notes.xml', '<note>Milk < bread</note>', true],
])('tells of %s where it is no XML only if it could be some', (name, content, hasPlace) => {
  const fault = createParserError('error on line 1 at column 9: StartTag');
  // The place follows the message in parentheses, so one "(" tells whether it was kept.
  expect((explainFailure(name, content, fault) as Error).message.includes('(')).toBe(hasPlace);
});
