import { extend, feature } from '../../../core/compose';
import { qzResources } from '../../../core/util/qzResources';
import { qzUtils } from '../../../core/util/qzUtils';
import type { qzXmlRequest } from '../../../core/util/qzXmlRequest';
import { Editor } from '../../../editor/ui/Editor';
import { EditorUi } from '../../../editor/ui/EditorUi';
import type { Failure } from '../../files/fileTypes';
import { type DataRecord, type Envelope, type Payload, readChange } from '../messages';
import { decipher, decodeText, encipher, encodeText } from '../messageText';
import { CorvaneFileSync } from './CorvaneFileSync';

const messaging = feature<CorvaneFileSync>()({
  /** The sender sets the type. */
  createMessage(data?: DataRecord): Envelope {
    const payload: Payload = { v: CorvaneFileSync.PROTOCOL, d: data, from: this.clientId };
    return { Type: 0, DocumentMessage: { Base64: data ? encodeText(JSON.stringify(payload)) : null } };
  },

  /** A message that says more than its type does, which is enough for a farewell. */
  createNotice(data: DataRecord): Envelope {
    return { ...this.createMessage(data), Type: this.MESSAGE_TYPE_OTHER };
  },

  /** The text that travels. With a channel key, only windows that can read the file can read it. */
  objectToString(value: object): string {
    const text = JSON.stringify(value);
    return this.key ? encipher(text, this.key, this.channelId ?? '') : text;
  },

  /** The counterpart of `objectToString`. Throws for texts that weren't made by a window with the same key. */
  readText(text: string): any {
    return JSON.parse(this.key ? decipher(text, this.key, this.channelId ?? '') : text);
  },

  /** What a message tells. */
  stringToObject(text: string): Payload | null {
    const content = this.readText(text)?.DocumentMessage?.Base64;
    return typeof content === 'string' ? JSON.parse(decodeText(content)) : null;
  },

  /** The form fields that name the channel. */
  getIdParameters(): string {
    return `id=${encodeURIComponent(this.channelId ?? '')}`;
  },

  /** Writes are announced by the service that keeps the differences between versions. */
  isCacheUsed(): boolean {
    return Editor.enableRealtimeCache && !Editor.p2pSyncNotify;
  },

  sendJoinMessage(): void {
    const name = this.file.getCurrentUser()?.displayName;
    this.announced = true;
    this.notify(this.createNotice({ a: 'join', ...(name && { name: encodeURIComponent(name) }) }));
  },

  /** Tells the other windows something. `force` tells it even before they know this one. */
  notify(message: Envelope, force = false): void {
    const { file } = this;
    file.stats.msgSent++;
    if (file.isPolling()) return;
    if (this.isCacheUsed()) this.postToCache({ msg: this.objectToString(message) });
    else this.p2pCollab?.sendNotification(message, force);
  },

  /** Asks the service that keeps the differences. Of its answer and the end of the waiting, only the first counts. */
  getFromCache(query: string, success: (request: qzXmlRequest) => void, error: Failure): void {
    this.ui.createTimeout(
      null,
      answer =>
        qzUtils.get(
          `${EditorUi.cacheUrl}?${query}`,
          request => {
            if (answer.clear()) success(request);
          },
          request => {
            if (answer.clear()) error?.(request);
          },
        ),
      error,
    );
  },

  postToCache(fields: Record<string, string | null>, success?: (status: number) => void, error?: () => void): void {
    const body = Object.entries(fields).map(([name, value]) => `&${name}=${encodeURIComponent(value ?? '')}`);
    const answer = success && ((request: { getStatus(): number | null }) => success(request.getStatus() ?? 0));
    qzUtils.post(EditorUi.cacheUrl, this.getIdParameters() + body.join(''), answer, error);
  },

  receivePayload(payload: Payload | null): void {
    if (!payload || payload.from === this.clientId) return;
    if (payload.v > CorvaneFileSync.PROTOCOL) this.file.redirectToNewApp(() => {});
    else if (payload.v === CorvaneFileSync.PROTOCOL && payload.d) this.handleMessageData(payload.d);
  },

  handleMessageData(data: DataRecord): void {
    const record = data.diff?.d ?? data;
    if (record.a === 'desc') {
      if (!this.file.savingFile) this.reloadDescriptor();
    } else if (record.a === 'join' || record.a === 'leave') {
      this.handlePresence(record, record.a === 'join');
    } else if (record.a === 'change') {
      const change = readChange(record);
      if (change) this.receiveRemoteChanges(change);
    } else if (record.type === 'optimistic') {
      this.fileChangedNotify(record);
    } else if (typeof record.m === 'number') {
      if (typeof record.id === 'string') this.noteWrite(record.id);
      if (record.m <= (this.lastMessageModified ?? 0)) return;
      this.lastMessageModified = record.m;
      this.fileChangedNotify();
    }
  },

  handlePresence({ name }: DataRecord, isJoining: boolean): void {
    if (isJoining) this.file.stats.joined++;
    if (typeof name !== 'string' || !name) return;
    this.lastMessage = qzResources.get(isJoining ? 'userJoined' : 'userLeft', [decodeURIComponent(name)]);
    this.resetUpdateStatusThread();
    this.updateStatus();
  },
});

type Messaging = typeof messaging;
declare module './CorvaneFileSync' {
  interface CorvaneFileSync extends Messaging {}
}
extend(CorvaneFileSync, messaging);
