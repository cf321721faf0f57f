import { runProgram } from './runProgram';

const schemes = new Set(['http:', 'https:', 'mailto:', 'tel:']);

const openers: Partial<Record<NodeJS.Platform, [program: string, ...args: string[]]>> = {
  darwin: ['open'],
  win32: ['rundll32', 'url.dll,FileProtocolHandler'],
};

/** Opens an address in the system's browser; false for addresses that could run or reveal something. */
export async function openExternal(address: string): Promise<boolean> {
  if (!URL.canParse(address)) return false;
  const { protocol, href } = new URL(address);
  if (!schemes.has(protocol)) return false;
  const [program, ...args] = openers[process.platform] ?? ['xdg-open'];
  const { code } = await runProgram(program, [...args, href]);
  return code === 0;
}
