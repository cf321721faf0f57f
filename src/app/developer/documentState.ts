/*
 * Compares the open document with its other versions by checksums of their pages. One function
 * fetches the latest version of the file and tells the user whether it matches the open pages; the
 * other writes checksums, differences and the XML of the shadow pages to the console. Neither
 * changes the pages itself.
 */
import { qzResources } from '../../core/util/qzResources';
import { qzUtils } from '../../core/util/qzUtils';
import type { DiagramPage } from '../../editor/pages';
import type { EditorUi } from '../../editor/ui/EditorUi';
import type { CorvaneFile } from '../files/CorvaneFile';

/** Tells whether the open pages are those that are stored. */
export function compareChecksums(ui: EditorUi): void {
  const file: CorvaneFile | null = ui.getCurrentFile();
  // The spinner comes last in the condition, so it isn't started when there is nothing to compare.
  if (!ui.pages || !file || !ui.spinner.spin(document.body, qzResources.get('loading'))) return;
  const fail = (error: unknown): void => {
    ui.spinner.stop();
    console.error(error);
    ui.handleError(error);
  };
  const compare = (latest: CorvaneFile | null): void => {
    // Stopped before the checksums are computed, so the spinner is gone by the time the alert
    // opens.
    ui.spinner.stop();
    const own = ui.getHashValueForPages(ui.pages!);
    const stored = latest && ui.getHashValueForPages(latest.getShadowPages());
    console.log('checksums', { own, stored }, 'descriptor', latest?.getDescriptor());
    console.log('revisions', file.getCurrentRevisionId(), latest?.getCurrentRevisionId());
    ui.alert(`Checksums ${own === stored ? 'match' : 'do not match'}`);
  };
  file.getLatestVersion(latest => {
    // Errors in comparing take the same way as errors in fetching: the spinner stops and the user
    // gets a message.
    try {
      compare(latest);
    } catch (error) {
      fail(error);
    }
  }, fail);
}

/** Writes the open document with all that is known of its other versions to the console. */
export function logDocument(ui: EditorUi): void {
  const file: CorvaneFile | null = ui.getCurrentFile();
  console.log('window', ui, 'file', file);
  if (!file || !ui.pages) return;
  if (file.isRealtime()) {
    const { ownPages, theirPages } = file;
    const versions: Record<string, DiagramPage[] | null | undefined> = {
      own: ownPages,
      their: theirPages,
      shadow: file.getShadowPages(),
      snapshot: file.sync?.snapshot,
    };
    for (const [name, pages] of Object.entries(versions)) {
      // Versions that are null or undefined are skipped; the differences lead from the named
      // version to the open pages.
      if (pages) console.log(name, ui.getHashValueForPages(pages), ui.diffPages(pages, ui.pages));
    }
  }
  for (const page of file.getShadowPages()) console.log(qzUtils.getPrettyXml(page.node));
  console.log('checksum', ui.getHashValueForPages(ui.pages));
}
