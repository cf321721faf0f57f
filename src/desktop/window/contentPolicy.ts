/** The service from which documents may take web fonts. */
const styleSheets = 'https://fonts.googleapis.com';
const fontFiles = 'https://fonts.gstatic.com';

/** What the program's pages may load and run, whatever the documents in them ask for. */
const policy: Record<string, string> = {
  'default-src': "'self'",
  'connect-src': `'self' data: ${styleSheets} ${fontFiles}`,
  'img-src': '* data: blob:',
  'media-src': '*',
  'font-src': '* data:',
  'style-src': `'self' 'unsafe-inline' ${styleSheets}`,
  'script-src': "'self'",
  'object-src': "'none'",
  'base-uri': "'none'",
};

/** Adds a rule for the page before all that it has. */
export function qzmeta(content: string, httpEquiv: string): void {
  const meta = document.createElement('meta');
  meta.httpEquiv = httpEquiv;
  meta.content = content;
  document.head.prepend(meta);
}

/** Some pages allow less than the others. */
export function installPolicy(exceptions: Record<string, string> = {}): void {
  const directives = Object.entries({ ...policy, ...exceptions });
  qzmeta(directives.map(([name, sources]) => `${name} ${sources}`).join('; '), 'Content-Security-Policy');
}
