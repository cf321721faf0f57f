/** What the external link of a document allows. */
export enum AccessRight {
  READ = 'READ',
  WRITE = 'WRITE',
  NONE = 'NONE',
}

/** The same in the service's numbers. */
export enum SharedLinkAccessType {
  READ = 0,
  WRITE = 4,
}

export interface ShareLinkResponse {
  ShareLinks: { Uid: string; AccessType: SharedLinkAccessType }[];
}

export function getAccessRightFromShareLinkResponse({ ShareLinks }: ShareLinkResponse): AccessRight {
  const has = (type: SharedLinkAccessType): boolean => ShareLinks.some(({ AccessType }) => AccessType === type);
  if (has(SharedLinkAccessType.READ)) return AccessRight.READ;
  return has(SharedLinkAccessType.WRITE) ? AccessRight.WRITE : AccessRight.NONE;
}

export const mapAccessRightToShareLinkAccessType = (
  right: AccessRight.READ | AccessRight.WRITE,
): SharedLinkAccessType => SharedLinkAccessType[right];

/** The address of the editor with the document, in its theme for sketches when that is wanted. */
export function generateSharedUrl(documentId: number, isSketchModeEnabled = false): string {
  const { protocol, host, pathname } = window.location;
  return `${protocol}//${host}${pathname}${isSketchModeEnabled ? '?ui=sketch' : ''}#${documentId}`;
}
