// What this extends has to be there first
import '../../app/import/converters';
import { Graph } from '../../editor/graph';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';
import type { VSDLibrary } from '../../exchange/svg/vsd/VSDConverter';
import { requestSync } from './bridge';

/** The main process reads old drawings: windows run no WebAssembly. */
const read: VSDLibrary = bytes =>
  requestSync({ action: 'readOldDrawing', data: btoa(Graph.arrayBufferToString(bytes)) });

const { loadConverters } = EditorUi;
EditorUi.loadConverters = async () => {
  await loadConverters?.();
  const { VSDConverter } = await import('../../exchange/svg/vsd/VSDConverter');
  VSDConverter.loadLibrary = async () => read;
};
