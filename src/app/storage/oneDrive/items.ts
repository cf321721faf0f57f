import { encodeStep } from '../addresses';

/** What the service tells of a file or folder. */
export interface DriveItem {
  id: string;
  name: string;
  displayName?: string;
  description?: string;
  webUrl?: string;
  eTag?: string;
  size?: number;
  lastModifiedDateTime?: string;
  file?: { mimeType?: string };
  folder?: { isRoot?: boolean };
  parentReference?: { driveId?: string; driveType?: string; id?: string; path?: string };
  /** The entry stands for this one, in another drive. */
  remoteItem?: DriveItem;
  '@microsoft.graph.downloadUrl'?: string;
}

/** Names an item, or its folder, by the ids of its drive and its own. */
export function getIdOf({ id, folder, parentReference }: Partial<DriveItem>, parent = false): string {
  const drive = parentReference?.driveId ? `${parentReference.driveId}/` : '';
  return drive + (parent ? parentReference?.id : id + (folder?.isRoot ? '/root' : ''));
}

/** The path of an item at the service. Without the id of a drive, it lies in the user's own. */
export function getItemPath(id: string): string {
  const [first, second] = id.split('/').map(encodeStep);
  if (second === undefined) return `/me/drive/items/${first}`;
  return `/drives/${first}${second === 'root' ? '/root' : `/items/${second}`}`;
}
