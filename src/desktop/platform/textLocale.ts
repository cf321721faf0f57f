import { runProgram } from './runProgram';

/**
 * What lets programs of Linux take our texts and names of files. They refuse all but Latin letters where the user's locale
 * isn't installed, or none is set; their own texts stay in the user's language.
 */
export async function findTextLocale(): Promise<Record<string, string>> {
  if (process.platform !== 'linux') return {};
  const charset = await runProgram('locale', ['charmap']).catch(() => null);
  if (!charset || charset.output === 'UTF-8') return {};
  const { LANGUAGE, LC_ALL, LC_MESSAGES, LANG } = process.env;
  return { LC_ALL: 'C.UTF-8', LANGUAGE: LANGUAGE || LC_ALL || LC_MESSAGES || LANG || '' };
}
