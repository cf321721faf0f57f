const LIST_PART = /<(ul|ol|li)\b([^>]*)>/gi;
const IS_ALIGNED = /text-align|\balign=/i;
const IS_MOVED = /text-align:\s*(center|right)|\balign="?(center|right)/i;

const addStyle = (name: string, attributes: string, style: string): string =>
  attributes.includes(' style="')
    ? `<${name}${attributes.replace(' style="', ` style="${style}; `)}>`
    : `<${name} style="${style}"${attributes}>`;

/**
 * Keeps bullets and numbers beside their texts where the label around is centred: the list stands in the middle as a whole.
 * Items that are centred themselves take their bullets along.
 */
export const placeBullets = (markup: string): string =>
  markup.replace(LIST_PART, (tag, name: string, attributes: string) => {
    if (IS_MOVED.test(attributes)) return addStyle(name, attributes, 'list-style-position: inside');
    const isList = name.toLowerCase() !== 'li';
    return isList && !IS_ALIGNED.test(attributes) ? addStyle(name, attributes, 'text-align: start') : tag;
  });
