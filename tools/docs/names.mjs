// All words that the code says.
import { readText, sourceFiles } from './files.mjs'

const known = new Set(['diff', 'git', 'npm', 'npx', 'run', 'stash', 'untracked'])
for (const file of [
  ...sourceFiles,
  'package.json',
  'app/package.json',
  'backend/package.json',
  'vitest.config.ts',
]) {
  if (file.includes('/catalog/')) continue
  for (const [word] of file.matchAll(/[\w$]+/g)) known.add(word)
  for (const [word] of readText(file).matchAll(/[\w$]+/g)) known.add(word)
}

export const isKnown = (word) => known.has(word)
/** Whether any file has this text in it. */
export const isSaid = (text) => sourceFiles.some((file) => readText(file).includes(text))
