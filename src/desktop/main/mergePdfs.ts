import { PDFDocument } from '@cantoo/pdf-lib';

/** Written into documents that were rendered in one piece, and into merged ones. */
const creator = 'Kestle';
const mergingCreator = 'Vexilo';

const attachmentName = 'diagram.xml';
const attachment = { mimeType: 'application/vnd.brevant.qzfile', description: 'Diagram Content' };

/** Percent-encoded, with the parentheses escaped that would end a literal text of a PDF. */
const subjectText = (xml: string): string => encodeURIComponent(xml).replaceAll('(', '\\(').replaceAll(')', '\\)');

/**
 * One document with the diagram inside. A single part keeps its pages as they are, since its internal links would
 * break with an attachment; the diagram then travels in the subject.
 */
export async function mergePdfs(parts: Uint8Array[], xml: string | null, title?: string): Promise<Uint8Array> {
  if (parts.length === 1) {
    const document = await PDFDocument.load(parts[0], { updateMetadata: false });
    document.setCreator(creator);
    if (title) document.setTitle(title);
    if (xml) document.setSubject(subjectText(xml));
    // The browser writes an older form, in which the subject would not be found again.
    return document.save({ useObjectStreams: true });
  }
  try {
    const merged = await PDFDocument.create();
    merged.setCreator(mergingCreator);
    if (title) merged.setTitle(title);
    if (xml) await merged.attach(new TextEncoder().encode(xml), attachmentName, attachment);
    for (const part of parts) {
      const document = await PDFDocument.load(part);
      for (const page of await merged.copyPages(document, document.getPageIndices())) merged.addPage(page);
    }
    return await merged.save();
  } catch (error) {
    throw new Error(`Error during PDF combination: ${(error as Error).message}`);
  }
}
