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
  const printout = new AppWindow(session, () => null);
  await session.send('Runtime.enable');
  await session.send('Runtime.addBinding', { name: binding });
  await printout.run(binding => {
    const print = window.print.bind(window);
    window.print = () => {
      (window as any)[binding]('');
      print();
    };
  }, binding);
  // Pages that wait tell nothing more
  const windows = Promise.all([printout.findSystemWindow(system), editor.findSystemWindow(system)]);
  session.on('Runtime.bindingCalled', async ({ name }) => {
    const [window, owner] = name === binding ? await windows : [];
    if (window && owner) await system.setOwner(window, owner);
  });
  await windows;
}
