import { AppWindow } from '../platform/AppWindow';
import type { Session } from '../platform/debuggingPipe';
import { WindowSystem } from '../platform/windowSystem';

const binding = 'reportPrinting';

/**
 * A page that prints waits for its user, and so does the editor that has opened it. From then on its window stays above
 * that of the editor, which looks dead to whoever no longer sees what it waits for.
 */
export async function keepPrintingInSight(session: Session, editor: AppWindow): Promise<void> {
  const system = await WindowSystem.shared();
  if (!system) return;
  await session.send('Runtime.enable');
  await session.send('Runtime.addBinding', { name: binding });
  await new AppWindow(session, () => null).run(binding => {
    const print = window.print.bind(window);
    window.print = () => {
      (window as any)[binding](document.title);
      print();
    };
  }, binding);
  // Pages that wait tell nothing more.
  const owner = editor.findSystemWindow(system);
  session.on('Runtime.bindingCalled', async ({ name, payload }) => {
    if (name !== binding) return;
    // Nothing marks this title: the browser proposes it as the name of a PDF file.
    const window = await system.findByTitle(title => title === payload);
    const number = await owner;
    if (window && number) await system.setOwner(window, number);
  });
  await owner;
}
