/** Attributes of cells with a meaning of their own. All others are data, which shapes of packages have as well. */
export const meaningfulAttributes = ['label', 'link', 'linkTarget', 'tags', 'tooltip', 'placeholder', 'placeholders'];
