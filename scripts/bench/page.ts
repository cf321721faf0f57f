import type { Benchmark } from './measuring';

/** A module each: the parts of the program that one of them needs must not slow down the others. */
const benchmarks: Record<string, () => Promise<{ run: Benchmark }>> = {
  drawing: () => import('./drawing'),
  window: () => import('./window'),
  gestures: () => import('./gestures'),
  features: () => import('./features'),
  documents: () => import('./documents'),
  layout: () => import('./layout'),
};

declare global {
  interface Window {
    runBenchmark: (name: string, size?: number) => ReturnType<Benchmark>;
  }
}

window.runBenchmark = async (name, size) => (await benchmarks[name]()).run(size);
