// What each folder says of itself: the first sentence of its README, else the first comment of its front
// door, else its line in the README of all features.
import { readdirSync } from 'node:fs'
import { join } from 'node:path'
import { root } from '../setup.mjs'
import { firstSentence } from './code.mjs'
import { readDocument } from './documents.mjs'
import { isFile, readText } from './files.mjs'

/** What stands below the title, and below links that the tool wrote there, if it is a sentence. */
export function openingOf(path) {
  const lines = readDocument(path).lines.filter(
    ({ is, isMade, text }) => text.trim() && is !== 'mark' && !isMade,
  )
  const opening = lines[lines.findIndex(({ text }) => text.startsWith('# ')) + 1]
  if (opening?.is !== 'text' || !/^(> )?["“`\w[]/.test(opening.text)) return ''
  return opening.text.replace(/^> |\*\*/g, '').replace(/\[([^\]]*)\]\([^)]*\)/g, '$1')
}

/** Most features have no door: `features/README.md` lists what they are for. */
const listed = new Map(
  [...readText('app/src/features/README.md').matchAll(/^\| (`.*?) +\| (.*?) +\|$/gm)].flatMap(
    ([, names, purpose]) => [...names.matchAll(/`([^`]+)`/g)].map(([, name]) => [`app/src/${name}`, purpose]),
  ),
)

export function purposeOf(folder) {
  const readme = `${folder}/README.md`
  if (isFile(readme)) return firstSentence(openingOf(readme))
  const door = ['index.ts', 'index.tsx'].map((file) => `${folder}/${file}`).find(isFile)
  const [comment = ''] = (door && /^(?:\/\/.*\n)+(?=\n)/.exec(readText(door))) || []
  return firstSentence(comment.replaceAll(/^\/\/ ?/gm, '')) || listed.get(folder) || ''
}

export const roomsIn = (folder) =>
  readdirSync(join(root, folder), { withFileTypes: true })
    .filter((entry) => entry.isDirectory() && !/^(node_modules|dist|testing|\..*)$/.test(entry.name))
    .map(({ name }) => ({ name, folder: `${folder}/${name}` }))
    .sort((a, b) => a.name.localeCompare(b.name, 'en'))
