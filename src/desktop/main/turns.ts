import path from 'node:path';

/** The newest work on each file that is being written. */
const works = new Map<string, Promise<unknown>>();

/** Resolves when this program has ended its work on a file. */
export const whenDone = async (file: string): Promise<void> => {
  await Promise.allSettled([works.get(path.resolve(file))]);
};

/** Two windows may save the same file at once: the second has to find out what the first has written. */
export async function inTurn<T>(name: string, work: () => Promise<T>): Promise<T> {
  const file = path.resolve(name);
  const turn = whenDone(file).then(work);
  works.set(file, turn);
  try {
    return await turn;
  } finally {
    if (works.get(file) === turn) works.delete(file);
  }
}
