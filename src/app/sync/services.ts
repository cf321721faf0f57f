import '../start/endpoints';
import './remoteCursors';
import { extend, feature } from '../../core/compose';
import { qzResources } from '../../core/util/qzResources';
import { Editor } from '../../editor/ui/Editor';
import { EditorUi } from '../../editor/ui/EditorUi';
import type { CorvaneFile } from '../files/CorvaneFile/CorvaneFile';
import { NoticeClient } from './NoticeClient';

/** The services that connect windows. None is in use unless the deployment names its address. */

const editorStatics = {
  /** Writes are announced through the service that keeps the differences between versions. */
  enableRealtimeCache: RT_CACHE_URL !== '',
  /** The windows announce their writes to each other directly even so. */
  p2pSyncNotify: false,
};
type EditorStatics = typeof editorStatics;
declare module '../../editor/ui/Editor/Editor' {
  namespace Editor {
    let enableRealtimeCache: EditorStatics['enableRealtimeCache'];
    let p2pSyncNotify: EditorStatics['p2pSyncNotify'];
  }
}
Object.assign(Editor, editorStatics);

export function isNoticeServiceAvailable(): boolean {
  return RT_NOTICES_URL !== '' && Editor.enableRealtimeCache;
}

const services = feature<EditorUi>()({
  /** A connection on which a file hears of its changes; null where no service announces them. */
  getPubSubClient(): NoticeClient | null {
    return RT_NOTICES_URL ? new NoticeClient(RT_NOTICES_URL) : null;
  },

  /** What keeps the open file from being in step with others; null when nothing does. */
  getNetworkStatus(): string | null {
    const text = (key: string): string => qzResources.get(key);
    if ((this as { isOffline?(strict: boolean): boolean }).isOffline?.(true)) return text('offline');
    const file: CorvaneFile | null = this.getCurrentFile();
    if (!file) return null;
    if (file.invalidChecksum) return `${text('error')}: ${text('checksum')}`;
    const { sync } = file;
    const isRealtime = file.isRealtimeEnabled() && file.isRealtimeSupported();
    if (sync) {
      // Files that are polled get no changes before these are saved, which is as it should be.
      const isLimited = isRealtime && !file.isPolling() && !sync.isRealtimeActive();
      if (!sync.enabled || isLimited) return `${text('realtimeCollaboration')}: ${text('disabled')}`;
      if (!sync.isConnected()) return text('notConnected');
    }
    if (!isRealtime || file.getRealtimeState() <= 1) return null;
    return `${text('realtimeCollaboration')}: ${file.getRealtimeError()?.message ?? text('error')}`;
  },
});

type Services = typeof services;
declare module '../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends Services {}
  namespace EditorUi {
    let cacheUrl: string;
  }
}
extend(EditorUi, services);
EditorUi.cacheUrl = RT_CACHE_URL;
