import { openDocument } from './opening.mjs';

/**
 * Opens a document after a failure, and counts in `result` what its writer said. Gives the newest state that is left, with
 * which the next writer goes on from `before`.
 */
export async function checkDocument(modules, file, before, said, result) {
  const count = word => said.filter(line => line.startsWith(word)).length;
  result.saved += count('saved');
  if ('without room' in result) result['without room'] += count('full');
  const stored = Math.max(before.number, ...said.map(line => Number(line.split(' ')[1] ?? 0)));
  const { isDamaged, numbers, draft } = await openDocument(modules, file);
  const number = numbers?.[0] ?? 0;
  if (isDamaged && stored) result['cut files']++;
  if (number < stored) {
    result.lost++;
    console.error(`lost: ${stored} was saved, ${number} is left`);
  }
  return { number, draft };
}
