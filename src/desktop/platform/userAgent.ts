import type { Session } from './debuggingPipe';

/** The pages recognise the desktop by the shell's and the product's names. */
const mark = ' Kestle/1.0 Vexilo/1.0';

/** How a browser names itself to the program's pages. They needn't know whether anybody sees it. */
export async function readUserAgent(root: Session): Promise<string> {
  const { userAgent } = await root.send('Browser.getVersion');
  return userAgent.replace('HeadlessChrome', 'Chrome') + mark;
}
