import { encodeText } from '../contents';
import type { DriveProperty } from './descriptors';

/** What is said of a file when it's written. */
export interface DriveMetadata {
  title?: string;
  mimeType?: string;
  parents?: { kind: string; id: string }[];
  properties?: DriveProperty[];
  thumbnail?: { image: string; mimeType: string };
}

const boundary = '-------314159265358979323846';
const lineEnd = '\r\n';

/** The metadata and the content of a file in one body. `binary` content is Base64 already. */
export function createUploadBody(metadata: DriveMetadata, data: string | null, binary: boolean): string {
  const separator = `${lineEnd}--${boundary}`;
  const content = data === null || binary ? (data ?? '') : encodeText(data);
  return [
    `${separator}${lineEnd}`,
    `Content-Type: application/json${lineEnd}${lineEnd}${JSON.stringify(metadata)}`,
    `${separator}${lineEnd}`,
    `Content-Type: application/octet-stream${lineEnd}Content-Transfer-Encoding: base64${lineEnd}${lineEnd}`,
    content,
    `${separator}--`,
  ].join('');
}

export const uploadContentType = `multipart/mixed; boundary="${boundary}"`;
