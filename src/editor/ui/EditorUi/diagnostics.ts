import { debug } from '../../debug';
import { EditorUi } from './EditorUi';
import { withoutFragments, withoutQuotes } from './reportedTexts';

/** Failures that come from the user's network or machine. */
const outsideCauses = ['NetworkError', 'SecurityError', 'NS_ERROR_FAILURE', 'out of memory'];
/** Errors of browser extensions, and a warning of browsers that nothing depends on. */
const foreignMessages = ['extension:', 'ResizeObserver loop completed with undelivered notifications'];
const foreignSources = ['extension:', '<anonymous>:', '/math/es5/'];

const includesAny = (text: string, parts: string[]): boolean => parts.some(part => text.includes(part));

const getLogAddress = (): string => (globalThis as { CORVANE_LOG_URL?: string }).CORVANE_LOG_URL ?? '';

/** Sends by asking for a picture: nobody waits for it, and any site may be asked. */
const request = (address: string): void => {
  new Image().src = getLogAddress() + address;
};

/** Reports of what goes wrong and what is used. They never fail themselves, nor tell users anything. */
const diagnostics = {
  /** Nothing leaves the machine unless whoever deploys the editor switches this on. */
  enableLogging: false,
  /** The error that was sent last; it isn't sent twice in a row. */
  lastErrorMessage: null as string | null,

  debug,

  logError(
    message: string | null,
    url?: string | null,
    line?: number | string | null,
    column?: number | string | null,
    error?: unknown,
    severity?: string | null,
    quiet = false,
  ): void {
    if (!message) return;
    try {
      const cause = error ?? new Error(message);
      const stack = (cause as Error).stack ?? '';
      const level = severity ?? (includesAny(message, outsideCauses) ? 'CONFIG' : 'SEVERE');
      const isOurs = !includesAny(message, foreignMessages) && !includesAny(stack, foreignSources);
      const isNew = message !== EditorUi.lastErrorMessage;
      if (EditorUi.enableLogging && urlParams.dev !== '1' && isNew && isOurs) {
        EditorUi.lastErrorMessage = message;
        const encode = encodeURIComponent;
        const place = `:url:${encode(withoutFragments(location.href))}:lnum:${encode(line ?? '')}`;
        request(
          `/log?severity=${level}&v=${encode(EditorUi.VERSION)}&msg=clientError:${encode(withoutQuotes(message))}${place}` +
            (column == null ? '' : `:colno:${encode(column)}`) +
            (stack && `&stack=${encode(withoutQuotes(stack))}`),
        );
      }
      if (!quiet) console.error(level, message, url, line, column, cause);
    } catch {
      // What can't be reported is lost.
    }
  },

  /** Tells about the use of the program; `data` is, as a rule, { category, action, label }. */
  logEvent(data?: unknown): void {
    if (urlParams.dev === '1') {
      EditorUi.debug('logEvent', data);
      return;
    }
    if (!EditorUi.enableLogging) return;
    try {
      const content = data == null ? '' : `&data=${encodeURIComponent(JSON.stringify(data))}`;
      request(`/images/1x1.png?v=${encodeURIComponent(EditorUi.VERSION)}${content}`);
    } catch {
      // Events that can't be written as JSON are lost.
    }
  },

  /** Sends a long text, such as how a file came to be damaged. */
  sendReport(data: string, maxLength = 50000): void {
    if (urlParams.dev === '1') {
      EditorUi.debug('sendReport', data);
      return;
    }
    if (!EditorUi.enableLogging) return;
    const facts = withoutFragments(data);
    const text = facts.length > maxLength ? `${facts.slice(0, maxLength)}\n...[SHORTENED]` : facts;
    const body = new URLSearchParams({ version: EditorUi.VERSION, url: withoutFragments(location.href), data: text });
    fetch('/email', { method: 'POST', body }).catch(() => {});
  },
};

type Diagnostics = typeof diagnostics;
declare module './EditorUi' {
  namespace EditorUi {
    let enableLogging: Diagnostics['enableLogging'];
    let lastErrorMessage: Diagnostics['lastErrorMessage'];
    let debug: Diagnostics['debug'];
    let logError: Diagnostics['logError'];
    let logEvent: Diagnostics['logEvent'];
    let sendReport: Diagnostics['sendReport'];
  }
}
Object.assign(EditorUi, diagnostics);
