/*
 * Gets a diagram out of a zip archive and unpacks only the entries that may hold one. The
 * program's own entry comes first; without it, the entry with the highest version number goes to
 * the open service, if isRemoteFileFormat accepts its text. Failures in reading, unpacking and
 * choosing all go to the same error callback.
 */
import { strFromU8, unzip } from 'fflate';
import { extend, feature } from '../../core/compose';
import { checkArchiveSize } from '../../core/io/unpacking';
import { qzResources } from '../../core/util/qzResources';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';

const ownEntry = 'diagram/diagram.xml';
/** Documents of another program, each version under its number. */
const versionEntry = /^versions\/(\d+)/;

const archives = feature<EditorUi>()({
  /** Gives the diagram in a zip archive. `error` gets nothing when the user knows already what is wrong. */
  importZipFile(file: File, success: (xml: string) => void, error: (cause?: unknown) => void): void {
    const find = (entries: Record<string, Uint8Array>): void => {
      const texts = Object.entries(entries).map(([name, data]) => ({ name: name.toLowerCase(), data }));
      // Versions compare as numbers: versions/10 wins over versions/2, though as text it would
      // lose. Among equals the first stays. Without any version the data is empty.
      const newest = texts
        .map(({ name, data }) => ({ version: Number(versionEntry.exec(name)?.[1] ?? 0), data }))
        .reduce((best, entry) => (entry.version > best.version ? entry : best), { version: 0, data: new Uint8Array() });
      const own = texts.find(({ name }) => name === ownEntry);
      const text = strFromU8(own?.data ?? newest.data);
      // An own entry with other content is refused, even if the archive holds versions too.
      if (own && text.startsWith('<qzfile ')) success(text);
      else if (!own && this.isRemoteFileFormat(text, file.name)) this.convertRemotely(text, file.name, success, error);
      else error({ message: qzResources.get('formatNotSupported') });
    };
    const isWanted = ({ name }: { name: string }): boolean =>
      name.toLowerCase() === ownEntry || versionEntry.test(name.toLowerCase());
    const read = (buffer: ArrayBuffer): void => {
      const bytes = new Uint8Array(buffer);
      checkArchiveSize(bytes, isWanted);
      // This callback runs outside the promise chain, so the catch below wouldn't get what find
      // throws.
      unzip(bytes, { filter: isWanted }, (cause, entries) =>
        cause ? error(cause) : this.tryAndHandle(() => find(entries), error),
      );
    };
    file.arrayBuffer().then(read).catch(error);
  },
});

type Archives = typeof archives;
declare module '../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends Archives {}
}
extend(EditorUi, archives);
