/** True in a frame that the page around it restricts. Browsers don't tell which rights it has. */
export function isSandboxed(): boolean {
  try {
    // Nobody may take this name. Only in restricted frames, that is the reason.
    document.domain = 'invalid';
  } catch (error) {
    return /sandbox/i.test(String(error));
  }
  return false;
}
