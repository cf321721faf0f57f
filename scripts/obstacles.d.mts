/**
 * Error type and exit function for scripts; `never` marks code after `tellAndExit` as unreachable.
 */
export class Obstacle extends Error {}

export function tellAndExit(error: unknown): never;
