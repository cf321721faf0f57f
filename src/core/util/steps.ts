/** Work that gives the share that is done after each of its steps. */
export type Steps<T> = Generator<number, T>;

/** Goes through the steps of a part that leads from one share of the whole to another one. */
export function* takePart<T>(steps: Steps<T>, begin: number, goal: number): Steps<T> {
  try {
    let step = steps.next();
    for (; !step.done; step = steps.next()) yield begin + (goal - begin) * step.value;
    return step.value;
  } finally {
    steps.return(undefined as T);
  }
}
