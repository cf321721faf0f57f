/*
 * Builds small PDF documents, merges them with a diagram and reads the diagram back with the app's
 * own extractor, so that writer and reader are held to the same form. Handwritten documents cover
 * the older forms of the subject.
 */
import { PDFDocument, PDFHeader } from '@cantoo/pdf-lib';
import { describe, expect, it } from 'vitest';
import { extractGraphModelFromPdf } from '../../app/formats/pdfDiagram';
import { mergePdfs } from './mergePdfs';

/**
 * Parentheses, percent sign, backslash and an umlaut each need care in a PDF text. Encoding alone
 * leaves the parentheses as they are.
 */
const diagram = '<qzfile><diagram name="Übersicht (1)">50 % \\ done</diagram></qzfile>';

/** A document as browsers write it. */
async function pdf(...widths: number[]): Promise<Uint8Array> {
  const document = await PDFDocument.create();
  for (const width of widths) document.addPage([width, 100]);
  document.context.header = PDFHeader.forVersion(1, 4);
  return document.save({ useObjectStreams: false });
}

const read = (bytes: Uint8Array): string | null => extractGraphModelFromPdf(Buffer.from(bytes).toString('base64'));

describe('PDF documents with a diagram inside', () => {
  it.each([
    ['one part, in its subject', [[100]]],
    ['merged parts, as an attachment', [[100, 200], [300]]],
  ])('give it back unchanged: %s', async (_name, parts) => {
    const merged = await mergePdfs(await Promise.all(parts.map(widths => pdf(...widths))), diagram, 'Plan');
    expect(read(merged)).toBe(diagram);
    const document = await PDFDocument.load(merged);
    expect(document.getTitle()).toBe('Plan');
    // The widths tell the pages apart: [[100, 200], [300]] has to come out as 100, 200, 300, which
    // proves their order too.
    expect(document.getPages().map(page => page.getWidth())).toEqual(parts.flat());
  });

  it('give nothing when none was put in', async () => {
    expect(read(await mergePdfs([await pdf(100)], null))).toBeNull();
  });

  it('are read from older writers, with the subject in place or in an object of its own', () => {
    const text = encodeURIComponent(diagram).replaceAll('(', '\\(').replaceAll(')', '\\)');
    const direct = `%PDF-1.4\n1 0 obj\n<< /Subject (${text}) >>\nendobj\n`;
    // The title is a reference as well and comes first, so the reader has to follow the one that
    // belongs to the subject.
    const referred = `%PDF-1.4\n1 0 obj\n<< /Title 3 0 R /Subject 2 0 R >>\nendobj\n2 0 obj\n(${text})\nendobj\ntrailer\n<< /Size 3 /Info 1 0 R >>\n`;
    for (const document of [direct, referred]) expect(extractGraphModelFromPdf(btoa(document))).toBe(diagram);
  });
});
