/*
 * Puts a wrapper around `doImportVisio` that tells old drawings by their first bytes or their
 * name. These go through `VSDConverter` to SVG and on to diagram text for `done`; other files, and
 * stencils, go to the previous function with the same arguments. A failure in `read` reaches
 * `onerror` as one of two errors.
 */
import { wrap } from '../../../core/compose';
import { qzResources } from '../../../core/util/qzResources';
import { DamagedFileError } from '../../../editor/ui/DamagedFileError';
import { EditorUi } from '../../../editor/ui/EditorUi/EditorUi';
import '../../vsdx/import';
import { convertSvgToKestle } from '..';
import { VSDConverter } from './VSDConverter';

/** Turns the bytes of an old drawing into the text of a diagram file. */
export async function convertVSDToKestle(bytes: Uint8Array): Promise<string> {
  const converter = new VSDConverter();
  await converter.init();
  return convertSvgToKestle(await converter.toSVGString(bytes));
}

Object.assign(globalThis, { convertVSDToKestle });

/** The first bytes of drawings from before they were packages. */
const compoundDocument = [0xd0, 0xcf, 0x11, 0xe0];
const visioNames = /\.(?:vs[dst][xm]?|vdx)(?:$|\?)/i;
const isStencils = (name: string): boolean => /\.vss($|\?)/i.test(name);

wrap(
  EditorUi.prototype,
  'doImportVisio',
  previous =>
    function (file, done, onerror, filename) {
      const name = filename ?? (file as Partial<File>).name ?? '';
      const read = async (): Promise<void> => {
        const start = new Uint8Array(await file.slice(0, compoundDocument.length).arrayBuffer());
        // A file shorter than four bytes gives undefined for the rest, so it doesn't count as old.
        const isOld = /\.vdx($|\?)/i.test(name) || compoundDocument.every((byte, index) => start[index] === byte);
        if (!isOld || isStencils(name)) previous.call(this, file, done, onerror, filename);
        else done(await convertVSDToKestle(new Uint8Array(await file.arrayBuffer())));
      };
      const explain = (cause: unknown): Error => {
        // Without a library even a file named `plan.vsd` counts as unsupported, not as damaged.
        const isDamaged = !!VSDConverter.loadLibrary && visioNames.test(name);
        if (isDamaged) return new DamagedFileError(qzResources.get('fileIsUnreadable'), { cause });
        return new Error(qzResources.get('formatNotSupported'), { cause });
      };
      // This also catches what `done` throws, or `previous` before it returns.
      read().catch(cause => onerror?.(explain(cause)));
    },
);
