/** Windows tell each other what they do to the documents and libraries of the browser. */

/** What has got another title; null when the user has deleted it. */
interface Move {
  from: string;
  to: string | null;
}

type MoveListener = (from: string, to: string | null) => void;

const channel = new BroadcastChannel('kestle-documents');
const moveListeners = new Set<MoveListener>();

/** Titles of what others have written since this window did. */
export const writtenElsewhere = new Set<string>();

const follow = ({ from, to }: Move): void => moveListeners.forEach(listener => void listener(from, to));

export const tellWritten = (title: string): void => channel.postMessage(title);

/** This window may show it, too. */
export function tellMoved(from: string, to: string | null): void {
  channel.postMessage({ from, to });
  follow({ from, to });
}

/** Returns a function that ends the listening. */
export function whenMoved(listener: MoveListener): () => void {
  moveListeners.add(listener);
  return () => moveListeners.delete(listener);
}

channel.addEventListener('message', ({ data }: MessageEvent<string | Move>) => {
  if (typeof data === 'string') writtenElsewhere.add(data);
  else follow(data);
});
