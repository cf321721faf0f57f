/** What the service tells of a document. */
export interface HoldbayDocument {
  Id: string | number;
  Name: string;
  DirectoryId?: string | number;
  MimeType?: string;
  Size?: number;
  /** The title of the open file. */
  name: string;
  /** Address of the disk that holds it. */
  DiskDomain?: string;
  /** The stored version that the open document comes from. */
  versionId?: string | null;
}

export const readDescriptor = (document: Omit<HoldbayDocument, 'name'>): HoldbayDocument => ({
  ...document,
  name: document.Name,
});

/** A line of a directory. */
export interface DirectoryEntry {
  Id: string | number;
  Name: string;
  Type?: number;
  /** Directories have none. */
  MimeType?: string;
}

/** The type of the directory with the user's own documents. */
export const ownDocuments = 16;

export interface Version {
  FileId: string | number;
  Date: string;
  Size: number;
  OwnerId: string | number;
}

/** What the picker gives. */
export interface DiskItem {
  id: string | number;
  name: string;
  directory: boolean;
  mimeType?: string;
}
