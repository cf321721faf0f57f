/**
 * What the page that holds the editor sends as soon as its frame has loaded. The editor is built only then, and would
 * never hear of it.
 */
const messages: MessageEvent[] = [];
const keep = (event: MessageEvent): void => void messages.push(event);

export const keepMessages = (): void => window.addEventListener('message', keep);

export const getEarlyMessages = (): readonly MessageEvent[] => messages;

/** Gives them to whoever listens from now on. */
export function takeEarlyMessages(): MessageEvent[] {
  window.removeEventListener('message', keep);
  return messages.splice(0);
}
