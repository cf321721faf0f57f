import { EditorUi } from '../../editor/ui/EditorUi';

const operations = [
  ...['selectPage', 'diffPages', 'patchPages', 'clonePages', 'getHashValueForPages'],
  // The first of these is that of plug-ins, and asks the second
  ...['resolveCrossReferences', 'getFileData', 'getFileText'],
];

const report = (...values: unknown[]): void => EditorUi.debug('[Performance]', ...values);

/** The operations of an object as they were; null while nothing is measured. */
let restore: (() => void)[] | null = null;

function measure(target: any, name: string): () => void {
  const isOwn = Object.hasOwn(target, name);
  const original = target[name];
  target[name] = function (this: unknown, ...args: unknown[]) {
    const start = performance.now();
    try {
      return original.apply(this, args);
    } finally {
      report(name, 'time', performance.now() - start);
    }
  };
  return () => {
    if (isOwn) target[name] = original;
    else delete target[name];
  };
}

/** Tells how long the operations take that large documents depend on, until it is called again. */
export function toggleTiming(ui: EditorUi): void {
  if (restore) {
    for (const task of restore) task();
    restore = null;
    report('Disabled');
    return;
  }
  restore = [measure(ui.editor.graph.view, 'revalidate'), ...operations.map(name => measure(ui, name))];
  report('Enabled');
}
