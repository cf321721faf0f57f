/**
 * Types for a file's record at the service. Apart from id, title and type a descriptor may lack
 * everything, so readers need fallbacks.
 */
export interface DriveProperty {
  key: string;
  value: string;
}

/** What the service tells of a file. */
export interface DriveDescriptor {
  id: string;
  title: string;
  mimeType: string;
  etag?: string;
  headRevisionId?: string;
  modifiedDate?: string;
  fileSize?: string;
  downloadUrl?: string;
  webContentLink?: string;
  editable?: boolean;
  parents?: { id: string }[];
  labels?: { trashed?: boolean; restricted?: boolean };
  properties?: DriveProperty[];
}
