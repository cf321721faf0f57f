const GUID_CHARACTERS = '0123456789abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ-_';

/** A random identifier, which can stand in names and addresses. */
export function guid(length = 20): string {
  const random = crypto.getRandomValues(new Uint8Array(length));
  return Array.from(random, byte => GUID_CHARACTERS[byte % GUID_CHARACTERS.length]).join('');
}
