/** An address without escapes, as far as it still leads to the same place. */
export function toReadableAddress(address: string): string {
  try {
    const readable = decodeURI(address);
    return new URL(readable).href === new URL(address).href ? readable : address;
  } catch {
    return address;
  }
}
