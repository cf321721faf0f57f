/** What users can remove themselves: they are told so in a sentence, while a fault of the program shows where it is. */
export class Obstacle extends Error {}

/** What the system says of files and ports, in words. */
const sentences = {
  EACCES: ({ path, address }) => `No access to ${path ?? address}: it seems to belong to another user.`,
  EADDRINUSE: ({ port }) => `Port ${port} is taken by another program.`,
};

function explain(error) {
  if (error instanceof Obstacle) return error.message;
  return sentences[error?.code]?.(error) ?? error;
}

/** Ends the program because of what nobody has caught. */
export function tellAndExit(error) {
  console.error(explain(error));
  process.exit(1);
}
