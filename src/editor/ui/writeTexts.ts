import { qzResources } from '../../core/util/qzResources';

/** Gives the browser the texts with the event that it makes for a copy. False when it makes none. */
function copyWithEvent(texts: Record<string, string>): boolean {
  let isTaken = false;
  const take = (event: ClipboardEvent): void => {
    for (const [type, text] of Object.entries(texts)) event.clipboardData?.setData(type, text);
    event.preventDefault();
    event.stopImmediatePropagation();
    isTaken = true;
  };
  window.addEventListener('copy', take, true);
  document.execCommand('copy');
  window.removeEventListener('copy', take, true);
  return isTaken;
}

/**
 * Puts texts on the clipboard of the system, by their types. Pages that embed the editor seldom let it write there by
 * itself, and pages without a secure connection never do, but both may copy when the user does something.
 */
export async function writeTexts(texts: Record<string, string>): Promise<void> {
  try {
    const blobs = Object.entries(texts).map(([type, text]) => [type, new Blob([text], { type })]);
    if (blobs.length > 1) await navigator.clipboard.write([new ClipboardItem(Object.fromEntries(blobs))]);
    else await navigator.clipboard.writeText(Object.values(texts)[0]);
  } catch {
    if (!copyWithEvent(texts)) throw new Error(qzResources.get('clipboardRefused'));
  }
}
