/** Every id that this process has given out: conversions that run side by side never share one. */
const issued = new Set<string>();

export function generateId(): string {
  let id: string;
  do id = Math.random().toString(36).slice(2, 15);
  while (!id || issued.has(id));
  issued.add(id);
  return id;
}
