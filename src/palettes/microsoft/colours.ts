/** The colours of areas that services belong to. */
export const BLUE = '#0078d4';
export const NAVY = '#243a5e';
export const TEAL = '#198ab3';
export const GREEN = '#5e9624';
export const PURPLE = '#773adc';
export const MAGENTA = '#a33a85';
export const ORANGE = '#e8810c';
export const YELLOW = '#f0a30a';
