/** True for the value of a style key that is switched on. */
export const isOn = (value: unknown): boolean => value !== false && value !== 'false' && Number(value) !== 0;
