/** An image's address as it can stand in a style, where ";" ends a value. */
export function toStyleAddress(address: string): string {
  if (!address.startsWith('data:')) return address.replaceAll(';', '%3B');
  const comma = address.indexOf(',');
  const type = address.slice(0, comma).split(';')[0];
  const data = address.slice(comma + 1);
  return `${type},${data.startsWith('<') ? encodeURIComponent(data) : data.replaceAll(';', '%3B')}`;
}
