import fs from 'node:fs/promises';
import os from 'node:os';
import path from 'node:path';
import { isInstalled, runProgram } from '../platform/runProgram';

/** The programs of libvisio that draw a drawing as pictures, and that list the calls with which it is drawn. */
const programs = ['vsd2xhtml', 'vsd2raw'];

/** Whether this computer has what reads drawings from before they were packages. */
export const canReadOldDrawings = (): boolean => programs.every(isInstalled);

export async function readOldDrawing(data: string): Promise<{ pictures: string; calls: string }> {
  const folder = await fs.mkdtemp(path.join(os.tmpdir(), 'kestle-drawing-'));
  try {
    const file = path.join(folder, 'drawing.vsd');
    await fs.writeFile(file, data, 'base64');
    const [pictures, calls] = await Promise.all(programs.map(program => runProgram(program, [file])));
    if (pictures.code !== 0) throw new Error('Failed to parse VSD data.');
    return { pictures: pictures.output, calls: calls.output };
  } finally {
    await fs.rm(folder, { recursive: true, force: true });
  }
}
