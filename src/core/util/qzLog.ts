/** Opened with `show`; entries before that wait in `lines`. */
let output: HTMLElement | null = null;
const lines: string[] = [];

/** Enough to look back on without growing for ever. */
const MAX_LINES = 2000;

const write = (line: string): void => {
  lines.push(line);
  if (lines.length > MAX_LINES) lines.shift();
  if (output?.isConnected) {
    output.textContent = lines.join('\n');
    output.scrollTop = output.scrollHeight;
  }
};

/** A window with debug output. Logging never changes what the program does. */
export const qzLog = {
  show(): void {
    if (!output?.isConnected) {
      output = document.createElement('pre');
      output.style.cssText =
        'position:fixed;right:16px;bottom:16px;width:480px;height:240px;margin:0;padding:8px;overflow:auto;' +
        'resize:both;z-index:10000;font:12px/1.4 monospace;white-space:pre-wrap;user-select:text;' +
        'color:#e6e9ef;background:#1d222b;border:1px solid #4a5364;border-radius:6px';
      output.title = 'Esc';
      output.tabIndex = 0;
      output.addEventListener('keydown', event => {
        if (event.key === 'Escape') output?.remove();
      });
      document.body.append(output);
    }
    output.textContent = lines.join('\n');
    output.focus();
  },

  /** Appends the values, joined, as a line. */
  debug(...values: any[]): void {
    write(values.join(' '));
  },

  warn(text: string): void {
    console.warn(text);
    write(text);
  },

  /** Starts the measurement of a step; hand the result to `leave`. */
  enter(name: string): number {
    write(`Entering ${name}`);
    return performance.now();
  },

  leave(name: string, start?: number): void {
    write(`Leaving ${name}${start === undefined ? '' : ` (${Math.round(performance.now() - start)} ms)`}`);
  },
};
