import fs from 'node:fs';
import type { Plugin } from 'vite';

/** The package tells much about each emoji, of which shapes need only the name: the rest would be half of their script. */
export const emojiNames = (): Plugin => ({
  name: 'emoji-names',
  load(id) {
    if (!id.endsWith('/unicode-emoji-json/data-by-emoji.json')) return undefined;
    const characters: Record<string, { slug: string }> = JSON.parse(fs.readFileSync(id, 'utf8'));
    return JSON.stringify(Object.fromEntries(Object.entries(characters).map(([text, { slug }]) => [text, { slug }])));
  },
});
