/** How long a page may take to send back what it has been told, in milliseconds. */
const ECHO_TIME = 3000;

/**
 * The texts that the host has just got. Many hosts send each of them back, as their own state. By then the user may have
 * gone on, and would lose that.
 */
export class SentDiagrams {
  private readonly texts = new Set<string>();

  add(text: string): void {
    this.texts.add(text);
    window.setTimeout(() => this.texts.delete(text), ECHO_TIME);
  }

  clear(): void {
    this.texts.clear();
  }

  /** False when the user has turned to the page, which may have a button that leads back to an older version. */
  isEcho(text: string): boolean {
    return this.texts.has(text) && document.hasFocus();
  }
}
