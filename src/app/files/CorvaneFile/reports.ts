import { extend, feature } from '../../../core/compose';
import { qzCodec } from '../../../core/io/qzCodec';
import { qzGraphModel } from '../../../core/model/qzGraphModel';
import { qzUtils } from '../../../core/util/qzUtils';
import type { PagePatch } from '../../../editor/diff/patchFormat';
import { Graph } from '../../../editor/graph';
import type { DiagramPage } from '../../../editor/pages';
import { EditorUi } from '../../../editor/ui/EditorUi';
import { withoutQuotes } from '../../../editor/ui/EditorUi/reportedTexts';
import { qzSettings } from '../../start/qzSettings';
import { CorvaneFile } from './CorvaneFile';

/** Longer differences, in characters of JSON, aren't reported. */
const MAX_PATCH_LENGTH = 1000;
const MAX_PAGES_LENGTH = 25_000;

/** What the stored version tells of the program that wrote it. */
function readOrigin(file: CorvaneFile): Record<'version' | 'agent' | 'type', string> {
  let root: Element | null = null;
  try {
    root = file.initialData ? qzUtils.parseXml(file.initialData).documentElement : null;
  } catch {
    // It's reported as unknown.
  }
  const read = (name: string): string => root?.getAttribute(name) ?? 'unknown';
  return { version: read('version'), agent: read('agent'), type: read('type') };
}

/**
 * What is sent to whoever runs the editor when a file gets into a state that can't be explained, as far as they have
 * switched that on. All texts of the user are left out.
 */
const reports = feature<CorvaneFile>()({
  /** The shapes of a diagram without its texts. */
  getAnonymizedXmlForPages(pages?: DiagramPage[] | null): string {
    const { ui } = this;
    const document = qzUtils.createXmlDocument();
    const root = document.createElement('qzfile');
    for (const page of pages ?? []) {
      ui.updatePageRoot(page);
      const model = new qzCodec(document).encode(new qzGraphModel(page.root)) as Element;
      if (urlParams.dev !== '1') ui.anonymizeNode(model, true);
      model.setAttribute('id', page.getId());
      if (page.viewState) ui.editor.graph.saveViewState(page.viewState, model, true);
      root.append(model);
    }
    return qzUtils.getPrettyXml(root);
  },

  /** Long texts are packed, and cut where that isn't enough. */
  compressReportData(text: string, maxLength: number): string {
    if (text.length <= maxLength) return text;
    const packed = Graph.compress(text);
    return packed.length <= maxLength ? packed : `${text.slice(0, maxLength)}...`;
  },

  getReportedUser(): string {
    const client = this.sync ? `-client_${this.sync.clientId}` : '-nosync';
    return `user_${this.getCurrentUser()?.id ?? 'unknown'}${client}`;
  },

  /** Tells that the open pages could not be brought to the stored version by the patches. */
  reportChecksumError(
    patches: PagePatch[],
    operation: string,
    expected: number | null,
    current: number | null,
    revisionId: string | null,
  ): void {
    const { ui } = this;
    EditorUi.debug('checksumError', operation, patches, expected, current, revisionId);
    if (!EditorUi.enableLogging) return;
    try {
      const id = this.getId() || `(${ui.hashValue(this.getTitle())})`;
      const { length } = JSON.stringify(patches);
      let json: string | null = null;
      if (length < MAX_PATCH_LENGTH) {
        json = JSON.stringify(patches.map(patch => ui.anonymizePatch(structuredClone(patch))));
        json = json.length < MAX_PATCH_LENGTH ? Graph.compress(json) : null;
      }
      const facts = `${this.getReportedUser()}-bytes_${length}-patches_${patches.length}`;
      const size = `-size_${this.getSize()}`;
      const optional = (name: string, value: unknown): string => (value === null ? '' : `-${name}_${value}`);
      const report = (latest: CorvaneFile | null): void => {
        if (!latest) return;
        const { version, agent, type } = readOrigin(latest);
        EditorUi.logError(
          `Checksum ${json === null ? 'error' : 'report'} in ${operation}`,
          null,
          `${this.getMode()}.${id}`,
          facts +
            optional('json', json) +
            size +
            optional('expected', expected) +
            optional('current', current) +
            optional('rev', revisionId && ui.hashValue(revisionId)) +
            optional('latest', ui.getHashValueForPages(latest.getShadowPages())) +
            `-latestRev_${ui.hashValue(latest.getCurrentRevisionId())}` +
            `-latestVersion_${version}-latestAgent_${agent}-latestType_${type}`,
        );
        EditorUi.logEvent({
          category: `CHECKSUM-ERROR-SYNC-FILE-${id}`,
          action: operation,
          label: facts + size,
        });
      };
      this.getLatestVersion(
        latest =>
          ui.tryAndHandle(
            () => report(latest),
            () => {},
          ),
        () => {},
      );
    } catch {
      // A report that can't be made must not add to the trouble.
    }
  },

  /** Sends the facts of the file and its pages. */
  sendErrorReport(title: string, details?: string | null, error?: Error | null, maxLength?: number): void {
    const { sync, ui } = this;
    try {
      const name = this.getTitle() ?? '';
      const dot = name.lastIndexOf('.');
      const user = this.getCurrentUser();
      const client = sync ? `-client_${sync.clientId}` : '-nosync';
      const syncState = `${sync?.enabled ? ' enabled' : ''}${sync?.isConnected() ? ' connected' : ''}`;
      const writePages = (pages: DiagramPage[] | null): string =>
        this.compressReportData(this.getAnonymizedXmlForPages(pages), MAX_PAGES_LENGTH);
      const lines = [
        `${title} ${new Date().toISOString()}:`,
        '',
        `AppVersion=${navigator.appVersion}`,
        `File=${ui.hashValue(this.getId())} (${this.getMode()})${this.isModified() ? ' modified' : ''}`,
        `Size/Type=${this.getSize()} (${dot > 0 ? name.slice(dot) : 'xml'})`,
        `User=${user ? ui.hashValue(user.id) : 'unknown'}${client}`,
        `Prefix=${ui.editor.graph.model.prefix}`,
        `Sync=${CorvaneFile.SYNC}${syncState}`,
        `Plugins=${qzSettings.settings ? qzSettings.getPlugins() : 'null'}`,
        ...['', 'Stats:', JSON.stringify(this.stats, null, 2)],
        ...(details ? ['', details] : []),
        ...(error ? ['', `Error: ${withoutQuotes(error.message)}`] : []),
        ...['', 'Stack:', withoutQuotes((error ?? new Error()).stack ?? '')],
        ...['', 'Shadow:', writePages(this.getShadowPages())],
        ...['', 'Data:', writePages(ui.pages)],
      ];
      EditorUi.sendReport(lines.join('\n'), maxLength);
    } catch {
      // A report that can't be sent must not disturb the user.
    }
  },
});

type Reports = typeof reports;
declare module './CorvaneFile' {
  interface CorvaneFile extends Reports {}
}
extend(CorvaneFile, reports);
