/** Whether things touch, and which comes first, mustn't depend on what the scale leaves of their places. */
export const roundLength = (length: number): number => Math.round(length * 1e6) / 1e6;
