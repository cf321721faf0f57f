/** Whether the user has asked the system for less motion. Style sheets have a media query for the same. */
export const wantsLessMotion = (): boolean => matchMedia('(prefers-reduced-motion: reduce)').matches;
