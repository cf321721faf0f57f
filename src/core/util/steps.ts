/** Work that gives the share that is done after each of its steps. */
export type Steps<T> = Generator<number, T>;

/** Does all steps at once. */
export function finishSteps<T>(steps: Steps<T>): T {
  let step = steps.next();
  while (!step.done) step = steps.next();
  return step.value;
}

/** Goes through the steps of work that needs something around each of them, which nobody else meets in between. */
export function* wrapSteps<T>(steps: Steps<T>, around: <R>(takeStep: () => R) => R): Steps<T> {
  const takeStep = (): IteratorResult<number, T> => around(() => steps.next());
  try {
    let step = takeStep();
    for (; !step.done; step = takeStep()) yield step.value;
    return step.value;
  } finally {
    // Where nobody wants the rest
    steps.return(undefined as T);
  }
}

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
