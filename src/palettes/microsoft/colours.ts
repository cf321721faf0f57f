/** The colours of areas that services belong to. They can be seen on light and on dark pages. */
export const BLUE = '#0078d4';
export const SLATE = '#5b6f96';
export const TEAL = '#198ab3';
export const GREEN = '#5e9624';
export const PURPLE = '#773adc';
export const MAGENTA = '#a33a85';
export const ORANGE = '#e8810c';
export const YELLOW = '#f0a30a';
