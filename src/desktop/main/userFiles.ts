/*
 * Answers page requests for two kinds of user files; null means that there is nothing to give. The
 * index is brought up to date at each request.
 */
import fs from 'node:fs/promises';
import type { UserFiles } from '../platform/pageServer';
import { getPluginFile } from './plugins';
import { readTemplatesIndex } from './templates';

/** The user's template index and plug-ins. */
export const userFiles: UserFiles = {
  patterns: ['/templates/index.xml', '/plugins/installed/*'],
  async read(pathname) {
    if (pathname === '/templates/index.xml') {
      const index = readTemplatesIndex();
      return index === null ? null : Buffer.from(index);
    }
    // The name is a single path segment: a further slash fails the match.
    const plugin = /^\/plugins\/installed\/([^/]+)$/.exec(pathname)?.[1];
    const file = plugin ? getPluginFile(plugin) : null;
    return file ? fs.readFile(file) : null;
  },
};
