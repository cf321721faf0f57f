/** The tags that a user has typed in a row: blanks stand between them, and commas, which many people add out of habit. */
export const readTypedTags = (text: string): string[] => text.split(/[\s,]+/).filter(tag => tag !== '');
