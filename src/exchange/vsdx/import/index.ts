import { extend, feature } from '../../../core/compose';
import { EditorUi } from '../../../editor/ui/EditorUi/EditorUi';
import { type Done, type Fail, qzVsdxCodec } from './codec/qzVsdxCodec';
import { qzVssxCodec } from './codec/qzVssxCodec';

/** Packages of stencils; names can come from addresses with parameters. */
const stencils = /\.(?:vsx|vss[xm]?)(?:\?|$)/i;

const vsdxImport = feature<EditorUi>()({
  /** Gives the text of a diagram file, or that of a shape library for a package of stencils. */
  doImportVisio(file: Blob, done: Done, onerror: Fail = null, filename?: string | null): void {
    const name = filename ?? (file as Partial<File>).name ?? '';
    const codec = stencils.test(name) ? new qzVssxCodec() : new qzVsdxCodec();
    codec.decodeVsdx(file, done, null, onerror).then(() => {
      const losses = codec.getLosses();
      if (losses.length) this.alert(losses.join('\n'));
    });
  },
});

type VsdxImport = typeof vsdxImport;
declare module '../../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends VsdxImport {}
}
extend(EditorUi, vsdxImport);

// Plug-ins look for the readers among the page's globals.
Object.assign(globalThis, { qzVsdxCodec, qzVssxCodec });
