// What this extends has to be there first
import '../../app/import/converters';
import { qzResources } from '../../core/util/qzResources';
import { Graph } from '../../editor/graph';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';
import type { VSDLibrary } from '../../exchange/svg/vsd/VSDConverter';
import { requestSync } from './bridge';

/** A program of another maker is needed that isn't installed. The message tells which one. */
export class MissingProgramError extends Error {}

const read: VSDLibrary = bytes =>
  requestSync({ action: 'readOldDrawing', data: btoa(Graph.arrayBufferToString(bytes)) });

/** The main process runs the programs that read old drawings. */
async function loadLibrary(): Promise<VSDLibrary> {
  if (await requestSync<boolean>('canReadOldDrawings')) return read;
  throw new MissingProgramError(qzResources.get('drawingReaderMissing'));
}

const { loadConverters } = EditorUi;
EditorUi.loadConverters = async () => {
  await loadConverters?.();
  const { VSDConverter } = await import('../../exchange/svg/vsd/VSDConverter');
  VSDConverter.loadLibrary = loadLibrary;
};
