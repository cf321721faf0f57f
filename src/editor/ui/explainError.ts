import { qzResources } from '../../core/util/qzResources';

/** What engines say about regular expressions, and the text for users. */
const expressionFaults: [message: RegExp, key: string][] = [
  [/group|parenthes|unmatched '\)'/i, 'regularExpressionBrackets'],
  [/character class|range out of order/i, 'regularExpressionClass'],
  [/nothing to repeat|quantifier/i, 'regularExpressionRepeat'],
  [/\\ at end|escape/i, 'regularExpressionEscape'],
];

/** What readers of diagrams say about damaged ones, and the text for users. */
const diagramFaults: [message: RegExp, key: string][] = [
  [/: Self Reference$/, 'shapeHoldsItself'],
  [/: Duplicate page ID$/, 'pagesShareId'],
  [/^Could not add object/, 'shapeDataDamaged'],
  [/^Content too large$/, 'diagramTooLarge'],
  [/^Not an archive$/, 'formatNotSupported'],
];

/** What storage services say in English whatever the language of the user is, and the text for him. */
const serviceFaults: [message: RegExp, key: string][] = [
  [/^file not found\b/i, 'fileNotFound'],
  [/^(backend|internal) error\b|^service unavailable\b/i, 'serviceUnavailableOrBlocked'],
];

/** Texts for errors of the browser that users can do something about, by name. */
const browserFaults: Record<string, string> = {
  QuotaExceededError: 'storageFull',
  NotAllowedError: 'noWriteAccess',
  NoModificationAllowedError: 'noWriteAccess',
  NetworkError: 'notInOffline',
  TimeoutError: 'timeout',
};

/** What engines say when a file can't be had from the server, or a script that is needed only now. */
const networkFault = /failed to fetch|networkerror|load failed|dynamically imported module|importing a module/i;

function explainExpression(message: string): string {
  const key = expressionFaults.find(([pattern]) => pattern.test(message))?.[1];
  const fault = qzResources.get('regularExpressionFault');
  return key ? `${fault} ${qzResources.get(key)}` : fault;
}

/** Engines tell the place behind a message, but not always. */
function explainJson(message: string): string {
  const [, line, column] = /line (\d+) column (\d+)/.exec(message) ?? [];
  if (line) return qzResources.get('jsonFaultAt', [line, column]);
  return qzResources.get(/end of JSON|unterminated/i.test(message) ? 'jsonUnfinished' : 'jsonFault');
}

/** The place of a fault in XML in place of what the parser says about it. */
function explainXml(message: string): string {
  const text = message.replace(/error on line (\d+) at column (\d+): .*?(?=\)?$)/im, (_, line, column) =>
    qzResources.get('xmlFaultAt', [line, column]),
  );
  return /^error on/i.test(message) ? text[0].toUpperCase() + text.slice(1) : text;
}

/**
 * What users read about an error. The program's own errors have a text for them; those of the browser's engine are in
 * English and about code.
 */
export function explainError(error: unknown): string | null {
  // Some of these have no message.
  if (error instanceof DOMException) return qzResources.get(browserFaults[error.name] ?? 'unknownError');
  const message = (error as Error | null)?.message;
  if (!message) return null;
  if (error instanceof SyntaxError) {
    if (/regular expression/i.test(message)) return explainExpression(message);
    return explainJson(message);
  }
  if (error instanceof URIError) return qzResources.get('damagedAddress');
  if (error instanceof TypeError && networkFault.test(message)) return qzResources.get('notInOffline');
  const known = [...diagramFaults, ...serviceFaults].find(([pattern]) => pattern.test(message))?.[1];
  if (known) return qzResources.get(known);
  const isOfEngine = error instanceof TypeError || error instanceof RangeError || error instanceof ReferenceError;
  return isOfEngine ? qzResources.get('unknownError') : explainXml(message);
}
